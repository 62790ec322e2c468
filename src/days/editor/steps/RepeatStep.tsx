import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { SelectionCard, Text } from '@/ui';
import type { StepProps } from './FormStep';

const repeats = ['none', 'yearly', 'monthly'] as const;

export const RepeatStep = ({ flow, state: { day } }: StepProps) => (
  <View style={{ gap: spacing.sm }}>
    <Text variant="heading" role="heading">
      {t('days.editor.repeat.heading')}
    </Text>
    <View role="radiogroup" style={{ gap: spacing.sm }}>
      {repeats.map((repeat) => (
        <SelectionCard
          key={repeat}
          label={t(`days.repeat.${repeat}`)}
          selected={(day.repeat ?? 'none') === repeat}
          onPress={() => {
            flow.patch({ repeat });
            flow.go('form');
          }}
        >
          <Text variant="itemTitle">{t(`days.repeat.${repeat}`)}</Text>
          <Text variant="bodySmall" tone="muted">
            {t(`days.editor.repeat.${repeat}Note`)}
          </Text>
        </SelectionCard>
      ))}
    </View>
    <Text variant="bodySmall" tone="muted">
      {t('days.editor.repeat.help')}
    </Text>
  </View>
);
