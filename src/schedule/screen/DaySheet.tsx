import { View } from 'react-native';
import {
  type DateKey,
  displayOccurrencesForDate,
  type MatterDay,
  matterDaysOnDate,
  type Occurrence,
} from '@/core';
import { useDays, useSchedule } from '@/data';
import { dateLabel, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { Sheet, Text } from '@/ui';
import { AgendaRow, ScheduleDayMarker } from '../agenda';

interface DaySheetProps {
  date: DateKey;
  onOpen: (event: Occurrence) => void;
  onDay: (day: MatterDay) => void;
  onClose: () => void;
}

/** All of one day of the full-screen week. */
export const DaySheet = ({ date, onOpen, onDay, onClose }: DaySheetProps) => {
  const { zone } = usePreferences();
  const { events } = useSchedule();
  const days = matterDaysOnDate(useDays().days, date);
  const items = displayOccurrencesForDate(events, date, zone);
  return (
    <Sheet
      visible
      title={dateLabel(date, { weekday: 'short', month: 'short', day: 'numeric' })}
      onClose={onClose}
    >
      <View style={{ gap: 8 }}>
        {days.map((day) => (
          <ScheduleDayMarker
            key={day.id}
            day={day}
            onPress={() => {
              onClose();
              onDay(day);
            }}
          />
        ))}
      </View>
      {items.map((event) => (
        <AgendaRow
          key={event.occurrenceId}
          event={event}
          onPress={() => {
            onClose();
            onOpen(event);
          }}
        />
      ))}
      {days.length + items.length === 0 && (
        <Text variant="body" tone="muted">
          {t('schedule.agenda.empty')}
        </Text>
      )}
    </Sheet>
  );
};
