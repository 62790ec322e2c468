import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { FieldLabel } from '@/ui';
import { PillChoice } from '../choices/PillChoice';

const durationLabel = (minutes: number): string =>
  minutes < 60
    ? t('editor.duration.minutes', { count: minutes })
    : t('editor.duration.hours', { count: minutes / 60 });

interface DurationSelectionProps {
  /** In minutes. */
  value: number;
  onChange: (duration: number) => void;
}

export const DurationSelection = ({ value, onChange }: DurationSelectionProps) => (
  <View style={{ gap: spacing.xxs }}>
    <FieldLabel>{t('editor.duration.quick')}</FieldLabel>
    <PillChoice
      value={value}
      options={[15, 30, 45, 60, 90, 120].map((minutes) => ({
        value: minutes,
        label: durationLabel(minutes),
      }))}
      onChange={onChange}
    />
  </View>
);
