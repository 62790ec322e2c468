import { type StyleProp, type TextStyle, View, type ViewStyle } from 'react-native';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { minTouchTarget, type Palette, radii } from '@/theme';
import { PressableOpacity } from '../buttons';
import { Text } from '../text';

interface SegmentedControlProps<Value> {
  value: Value;
  options: readonly { value: Value; label: string }[];
  /** Called with every pressed option, the current one too. */
  onChange: (value: Value) => void;
  compact?: boolean;
  /** Options as wide as their labels, in one line. */
  fit?: boolean;
  palette?: Pick<Palette, 'accentSoft' | 'accent' | 'onAccent' | 'muted'>;
  labelStyle?: StyleProp<TextStyle>;
}

const INSET = 4;

/** The measures of an option. */
function segmentSize(compact: boolean, fit: boolean) {
  const width: ViewStyle = fit
    ? { flexShrink: 1, minWidth: compact ? undefined : 48 }
    : { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: compact ? undefined : 88 };
  return {
    ...width,
    minHeight: compact ? 28 : 48,
    paddingVertical: compact ? 5 : 12,
    paddingHorizontal: fit ? 10 : compact ? 6 : 8,
  };
}

/** One of a few options. */
export const SegmentedControl = <Value extends string | number>({
  value,
  options,
  onChange,
  compact = false,
  fit = false,
  palette,
  labelStyle,
}: SegmentedControlProps<Value>) => {
  const { colors } = usePreferences();
  const used = palette ?? colors;
  const size = segmentSize(compact, fit);
  const slop = (minTouchTarget - size.minHeight) / 2;
  return (
    // The outer row lets a control with `fit` be narrower than its column.
    <View style={{ flexDirection: 'row' }}>
      <View
        style={{
          flexDirection: 'row',
          flexWrap: fit ? 'nowrap' : 'wrap',
          flexGrow: fit ? 0 : 1,
          flexShrink: 1,
          padding: INSET,
          // A pill while there is one row; the corners of more rows follow those of the options.
          borderRadius: size.minHeight / 2 + INSET,
          backgroundColor: used.accentSoft,
        }}
      >
        {options.map((option) => {
          const selected = option.value === value;
          const idle = palette ? palette.muted : colors.ink;
          return (
            <PressableOpacity
              key={option.value}
              role="button"
              hitSlop={{ top: slop, bottom: slop }}
              {...selectedState(selected)}
              onPress={() => onChange(option.value)}
              style={{
                ...size,
                alignItems: 'center',
                justifyContent: 'center',
                borderRadius: radii.pill,
                backgroundColor: selected ? used.accent : undefined,
              }}
            >
              <Text
                variant={labelStyle ? undefined : 'label'}
                style={[labelStyle, { color: selected ? used.onAccent : idle, textAlign: 'center' }]}
              >
                {option.label}
              </Text>
            </PressableOpacity>
          );
        })}
      </View>
    </View>
  );
};
