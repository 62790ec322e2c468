import type { ComponentType } from 'react';
import type { TextProps, TextStyle } from 'react-native';

/** Units stand back behind their numbers. */
export const UNIT_SIZE = 0.56;

const PART = /\d+|[,.]+|[^\d,.]+/g;

interface CountValueProps extends TextProps {
  /** What draws the texts. */
  as: ComponentType<TextProps>;
  value: string;
  /** Several numbers with their units, such as "2年 10天". */
  compound: boolean;
  size: number;
  face: TextStyle;
  /** The face of a unit, where it is not that of the numbers. */
  unitFace?: (unit: string) => TextStyle;
}

/** The count of a day. */
export const CountValue = (props: CountValueProps) => {
  const { as: Part, value, compound, size, face, unitFace, style, ...others } = props;
  const number: TextStyle = { ...face, fontSize: size, fontVariant: ['tabular-nums'] };
  const styleOf = (text: string): TextStyle => {
    if (/\d/.test(text)) return number;
    // As wide as a digit, the sign in "1,024" would tear it apart.
    if (/[,.]/.test(text)) return { ...number, fontVariant: ['proportional-nums'] };
    return compound ? { ...face, fontSize: size * UNIT_SIZE, ...unitFace?.(text) } : number;
  };
  const parts = [...value.matchAll(PART)];
  return (
    <Part {...others} style={[style, number]}>
      {parts.length > 1
        ? parts.map(({ 0: text, index }) => (
            <Part key={index} style={styleOf(text)}>
              {text}
            </Part>
          ))
        : value}
    </Part>
  );
};
