import type { ComponentType } from 'react';
import type { TextProps, TextStyle } from 'react-native';

/** Units stand back behind their numbers. */
export const UNIT_SIZE = 0.56;

const PART = /[\d,.]+|[^\d,.]+/g;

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
  const unit = (text: string): TextStyle => ({ ...face, fontSize: size * UNIT_SIZE, ...unitFace?.(text) });
  return (
    <Part {...others} style={[style, number]}>
      {compound
        ? [...value.matchAll(PART)].map(({ 0: text, index }) => (
            <Part key={index} style={/\d/.test(text) ? number : unit(text)}>
              {text}
            </Part>
          ))
        : value}
    </Part>
  );
};
