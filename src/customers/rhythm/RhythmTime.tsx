import { useSchedule } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { AlarmToggle } from '@/reminders';
import { radii } from '@/theme';
import { FieldLabel, SoftPanel, Text, TimePicker } from '@/ui';
import type { RepeatingRhythm } from '../followUps/contactRhythm';
import { nextTime } from '../followUps/nextTime';
import { startTexts } from '../followUps/startTexts';
import type { RhythmDraft } from './rhythmDraft';
import { type RhythmSave, rhythmItem } from './savedRhythm';

interface RhythmTimeProps {
  rhythm: RepeatingRhythm;
  save: RhythmSave;
  onChange: (values: Partial<RhythmDraft>) => void;
}

/** At what time and how a customer's reminder comes, and when first. */
export const RhythmTime = ({ rhythm, save, onChange }: RhythmTimeProps) => {
  const { events } = useSchedule();
  const { timeFormat } = usePreferences();
  const { startMinute, alarm } = save.draft;
  const next = nextTime(rhythmItem(events, rhythm, save), save.now, save.zone);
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
      <SoftPanel style={{ borderRadius: radii.control }}>
        <Text variant="body">{next && t('reminderSheet.next', startTexts(next, timeFormat))}</Text>
      </SoftPanel>
    </>
  );
};
