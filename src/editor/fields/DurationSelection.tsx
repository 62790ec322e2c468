import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { FieldLabel, Pill } from '@/ui';

export const QUICK_DURATIONS = [15, 30, 45, 60, 90, 120] as const;

export const durationLabel = (minutes: number): string =>
  minutes < 60
    ? t('editor.duration.minutes', { count: minutes })
    : t('editor.duration.hours', { count: minutes / 60 });

export interface DurationSelectionProps {
  /** In minutes. */
  value: number;
  onChange: (duration: number) => void;
}

export const DurationSelection = ({ value, onChange }: DurationSelectionProps) => (
  <View style={{ gap: spacing.xxs }}>
    <FieldLabel>{t('editor.duration.quick')}</FieldLabel>
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs }}>
      {QUICK_DURATIONS.map((duration) => (
        <Pill
          key={duration}
          label={durationLabel(duration)}
          selected={value === duration}
          onPress={() => onChange(duration)}
        />
      ))}
    </View>
  </View>
);
