import { View } from 'react-native';
import type { RepeatInstance } from '@/core';
import { usePreferences } from '@/preferences';
import { type ColorTriple, radii, spacing } from '@/theme';
import { Icon, Text } from '@/ui';
import type { RuleItem } from './ruleDraft';
import { previewTexts } from './ruleTexts';

export type PreviewColor = Pick<ColorTriple, 'background' | 'text'>;

interface RulePreviewProps {
  title: string;
  instances: readonly RepeatInstance[];
  item: Pick<RuleItem, 'allDay' | 'itemType'>;
  timeZone: string;
  color: PreviewColor;
}

/** The next occurrences, in the colours of their item. */
export const RulePreview = ({ title, instances, item, timeZone, color }: RulePreviewProps) => {
  const { timeFormat } = usePreferences();
  return (
    <View
      style={{
        gap: spacing.xxs,
        padding: spacing.md,
        borderRadius: radii.card,
        backgroundColor: color.background,
      }}
    >
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}>
        <Icon name="repeat" size={16} color={color.text} />
        <Text variant="label" style={{ color: color.text, fontWeight: '700' }}>
          {title}
        </Text>
      </View>
      {previewTexts(instances, item, timeZone, timeFormat).map((line) => (
        <Text key={line} variant="bodySmall" style={{ color: color.text }}>
          {line}
        </Text>
      ))}
    </View>
  );
};
