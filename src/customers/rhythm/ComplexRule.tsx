import { useRouter } from 'expo-router';
import { useState } from 'react';
import { occurrenceNear, type ScheduleItem, zonedClock } from '@/core';
import { useSchedule } from '@/data';
import { t } from '@/i18n';
import { useCalendarNavigation } from '@/items';
import { usePreferences } from '@/preferences';
import { Button, Text } from '@/ui';
import { nextTime } from '../followUps/nextTime';

interface ComplexRuleProps {
  reminder: ScheduleItem;
  /** The sheet makes way for the schedule. */
  onLeave: () => void;
}

/** Leads to the schedule's own editor, which knows every rule. */
export const ComplexRule = ({ reminder, onLeave }: ComplexRuleProps) => {
  const router = useRouter();
  const { events } = useSchedule();
  const { zone } = usePreferences();
  const { openEditor } = useCalendarNavigation();
  const [now] = useState(() => zonedClock(Date.now(), zone));
  const date = nextTime(reminder, now, zone)?.date ?? reminder.date;
  const occurrence = occurrenceNear(events, reminder.id, date, zone);
  return (
    <>
      <Text variant="bodySmall" tone="muted">
        {t(occurrence ? 'reminderSheet.complexHintEdit' : 'reminderSheet.complexHint')}
      </Text>
      {occurrence && (
        <Button
          secondary
          onPress={() => {
            onLeave();
            router.navigate('/schedule');
            openEditor(occurrence);
          }}
        >
          {t('reminderSheet.editInSchedule')}
        </Button>
      )}
    </>
  );
};
