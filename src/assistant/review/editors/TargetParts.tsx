import { type DateKey, type EditScope, formatMinute, repeatSummary } from '@/core';
import type { AssistantScheduleRecord } from '@/data/schemas';
import { DateSelection, targetInstances } from '@/editor';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { Button } from '@/ui';
import { shortDate } from '../../presentation/wording';

interface TargetPartsProps {
  item: AssistantScheduleRecord;
  scope: Exclude<EditScope, 'series'>;
  /** The saved items among which the item's occurrences are found. */
  events: readonly AssistantScheduleRecord[];
  from: DateKey;
  onFrom: (date: DateKey) => void;
  onAim: (occurrenceKey: string) => void;
  disabled: boolean;
}

/** The occurrences of a repeating item, or its times, to aim a change at. */
export const TargetParts = (props: TargetPartsProps) => {
  const { item, scope, events, from, onFrom, onAim, disabled } = props;
  const { timeFormat } = usePreferences();
  const clock = (minute: number) => formatMinute(minute, timeFormat);
  if (scope === 'slot') {
    return item.repeat.patterns?.flatMap(({ id, recurrence, times }) =>
      times.map((time) => (
        <Button
          key={`${id}/${time.id}`}
          secondary
          disabled={disabled}
          onPress={() => onAim(`${id}/${time.id}`)}
        >
          {t('ask.target.slotWhen', {
            repeat: repeatSummary(recurrence, item.date, timeFormat),
            time: clock(time.startMinute),
          })}
        </Button>
      )),
    );
  }
  return (
    <>
      <DateSelection label={t('ask.target.findFrom')} value={from} onChange={onFrom} />
      {targetInstances(events, item, from).map((occurrence) => (
        <Button
          key={occurrence.occurrenceId}
          secondary
          disabled={disabled}
          onPress={() => onAim(occurrence.occurrenceKey)}
        >
          {t('ask.target.occurrenceWhen', {
            date: shortDate(occurrence.actualDate),
            time: clock(occurrence.startMinute),
          })}
        </Button>
      ))}
    </>
  );
};
