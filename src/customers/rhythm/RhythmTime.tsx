import { View } from 'react-native';
import type { DateKey } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { AlarmToggle } from '@/reminders';
import { radii, spacing } from '@/theme';
import { FieldLabel, Text, TimePicker } from '@/ui';
import { firstDate, type RepeatingRhythm } from '../followUps/contactRhythm';
import { startTexts } from '../followUps/startTexts';
import type { RhythmDraft } from './rhythmDraft';

interface RhythmTimeProps {
  rhythm: RepeatingRhythm;
  draft: RhythmDraft;
  today: DateKey;
  onChange: (values: Partial<RhythmDraft>) => void;
}

/** At what time and how a customer's reminder comes, and when first. */
export const RhythmTime = ({ rhythm, draft, today, onChange }: RhythmTimeProps) => {
  const { colors, timeFormat } = usePreferences();
  const { startMinute, alarm } = draft;
  return (
    <>
      <FieldLabel>{t('reminderSheet.time')}</FieldLabel>
      <TimePicker
        value={startMinute}
        format={timeFormat}
        onChange={(minute) => onChange({ startMinute: minute })}
      />
      <FieldLabel>{t('reminderSheet.delivery')}</FieldLabel>
      <AlarmToggle value={alarm} onChange={(on) => onChange({ alarm: on })} />
      <View style={{ padding: spacing.md, borderRadius: radii.control, backgroundColor: colors.accentSoft }}>
        <Text variant="body">
          {t('reminderSheet.next', startTexts({ date: firstDate(rhythm, today), startMinute }, timeFormat))}
        </Text>
      </View>
    </>
  );
};
