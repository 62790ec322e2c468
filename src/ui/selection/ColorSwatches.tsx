import { Pressable, View } from 'react-native';
import { t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { type ColorTriple, minTouchTarget, radii } from '@/theme';
import { Icon } from '../buttons';
import { Text } from '../text';

export interface ColorOption<Id> extends ColorTriple {
  id: Id;
  label: string;
}

interface ColorSwatchesProps<Id> {
  value: Id | null | undefined;
  options: readonly ColorOption<Id>[];
  onChange: (id: Id) => void;
  labels?: boolean;
  /** The labels inside the swatches. */
  chips?: boolean;
  columns?: number;
}

/** A grid of colours to choose from. */
export const ColorSwatches = <Id extends string>({
  value,
  options,
  onChange,
  labels = false,
  chips = false,
  columns,
}: ColorSwatchesProps<Id>) => {
  const { colors } = usePreferences();
  const between = chips ? 8 : 12;
  const border = (option: ColorOption<Id>) => {
    if (option.id === value) return { borderWidth: chips ? 2 : 3, borderColor: option.edge };
    return chips ? { borderWidth: 1, borderColor: colors.line } : null;
  };
  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        rowGap: columns ? 12 : between,
        columnGap: columns ? 0 : between,
      }}
    >
      {options.map((option) => (
        <View
          key={option.id}
          style={{
            width: columns ? `${100 / columns}%` : labels && !chips ? minTouchTarget : undefined,
            alignItems: 'center',
            gap: 4,
          }}
        >
          <Pressable
            role="button"
            aria-label={t('ui.colorSwatch.a11y', { name: option.label })}
            {...selectedState(option.id === value)}
            onPress={() => onChange(option.id)}
            style={[
              {
                minWidth: minTouchTarget,
                minHeight: minTouchTarget,
                flexDirection: 'row',
                alignItems: 'center',
                justifyContent: 'center',
                gap: 4,
                paddingHorizontal: chips ? 10 : 0,
                borderRadius: radii.pill,
                backgroundColor: option.background,
              },
              border(option),
            ]}
          >
            {option.id === value && <Icon name="check" size={chips ? 12 : 16} color={option.text} />}
            {chips && (
              <Text variant="label" style={{ color: option.text }}>
                {option.label}
              </Text>
            )}
          </Pressable>
          {labels && !chips && (
            <Text variant="caption" tone="muted" numberOfLines={1} style={{ textAlign: 'center' }}>
              {option.label}
            </Text>
          )}
        </View>
      ))}
    </View>
  );
};
