import { type ReactNode, useEffect } from 'react';
import type { DateKey, Occurrence } from '@/core';
import { useDays } from '@/data';
import { EventEditor } from '@/editor';
import { useFormKeeper } from '@/items';
import { InPanel, SheetPresence } from '@/ui';
import { ScheduleDayPreview } from '../agenda';
import { EventDetails } from '../details/EventDetails';
import { ReminderGroup } from '../details/ReminderGroup';
import { ScheduleSearch } from '../search';
import { AddFlow } from './AddFlow';
import { DaySheet } from './DaySheet';
import { useOpenings } from './useOpenings';
import type { ScheduleSheetsState } from './useScheduleSheets';

interface ScheduleSheetsProps {
  sheets: ScheduleSheetsState;
  selection: DateKey;
  today: DateKey;
  /** The sheets are pages of the side panel. */
  wide: boolean;
  showInSchedule: (event: Occurrence) => void;
}

/** Everything that opens over the schedule; a later sheet stands above an earlier one. */
export const ScheduleSheets = ({ sheets, selection, today, wide, showInSchedule }: ScheduleSheetsProps) => {
  const { days } = useDays();
  const { details, editor, searching, adding, previewedDay, setPreviewedDay, daySheet, group } = sheets;
  const searchKeeper = useFormKeeper(searching);
  const addKeeper = useFormKeeper(adding);
  const editorKeeper = useFormKeeper(editor?.occurrenceId ?? null);
  const searches = useOpenings(searching);
  const additions = useOpenings(adding);
  const detailsOpenings = useOpenings(details !== null);

  const preview = days.find(({ id }) => id === previewedDay);
  const isPreviewGone = previewedDay !== null && !preview;
  useEffect(() => {
    if (isPreviewGone) setPreviewedDay(null);
  }, [isPreviewGone, setPreviewedDay]);

  const detailsSheet = (event: Occurrence, onExited?: () => void): ReactNode => (
    <EventDetails
      key={detailsOpenings}
      event={event}
      openedInSchedule
      onNavigate={sheets.setDetails}
      onEdit={(target) => sheets.leaveDetails({ kind: 'edit', event: target })}
      onShowInSchedule={(target) => sheets.leaveDetails({ kind: 'show', event: target })}
      onClose={() => sheets.setDetails(null)}
      onExited={onExited}
    />
  );

  return (
    <>
      <SheetPresence value={searching}>
        {() => (
          <ScheduleSearch
            key={searches}
            date={selection}
            keeper={searchKeeper}
            onClose={() => sheets.setSearching(false)}
            onShowInSchedule={(event) => {
              if (!wide) sheets.setSearching(false);
              showInSchedule(event);
            }}
          />
        )}
      </SheetPresence>
      <SheetPresence value={preview}>
        {(day) => <ScheduleDayPreview day={day} today={today} onClose={() => setPreviewedDay(null)} />}
      </SheetPresence>
      <SheetPresence value={daySheet}>
        {(date) => (
          <DaySheet
            date={date}
            onOpen={sheets.setDetails}
            onDay={sheets.previewDay}
            onClose={() => sheets.setDaySheet(null)}
          />
        )}
      </SheetPresence>
      <SheetPresence value={editor}>
        {(target) => (
          <EventEditor
            key={target.occurrenceId}
            date={selection}
            target={target}
            keeper={editorKeeper}
            leaves={sheets.leavesEditor}
            onKeep={sheets.keepEditor}
            onClose={() => sheets.setEditor(null)}
          />
        )}
      </SheetPresence>
      <SheetPresence value={group ? null : details}>{(event) => detailsSheet(event)}</SheetPresence>
      <SheetPresence value={adding}>
        {() => (
          <AddFlow
            key={additions}
            date={selection}
            direct={wide}
            keeper={addKeeper}
            onClose={() => sheets.setAdding(false)}
          />
        )}
      </SheetPresence>
      <SheetPresence value={group}>
        {(items) => (
          <ReminderGroup
            items={items}
            onOpen={sheets.setDetails}
            onClose={() => sheets.setGroup(null)}
            overlays={
              <InPanel>
                <SheetPresence value={group && details}>
                  {(event) => detailsSheet(event, sheets.finishGroupDetails)}
                </SheetPresence>
              </InPanel>
            }
          />
        )}
      </SheetPresence>
    </>
  );
};
