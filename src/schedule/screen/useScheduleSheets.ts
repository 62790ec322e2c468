import { useRef, useState } from 'react';
import type { DateKey, MatterDay, Occurrence } from '@/core';
import { useStableCallback } from '../useStableCallback';

/** What was chosen in details that stand above a group, to be done once both have left. */
interface GroupAction {
  kind: 'edit' | 'show';
  event: Occurrence;
}

/** Which sheets of the schedule are open, and what leads from one to the next. */
export function useScheduleSheets(showInSchedule: (event: Occurrence) => void) {
  const [details, showDetails] = useState<Occurrence | null>(null);
  const [editor, showEditor] = useState<Occurrence | null>(null);
  const [nextEditor, setNextEditor] = useState<Occurrence | null>(null);
  const [searching, setSearching] = useState(false);
  const [adding, setAdding] = useState(false);
  const [previewedDay, setPreviewedDay] = useState<string | null>(null);
  const [daySheet, setDaySheet] = useState<DateKey | null>(null);
  const [group, setGroup] = useState<readonly Occurrence[] | null>(null);
  const groupAction = useRef<GroupAction | null>(null);

  const setDetails = useStableCallback((event: Occurrence | null) => {
    // Details that are opened again before they have left drop what was to follow them.
    if (event) groupAction.current = null;
    showDetails(event);
  });

  /** A form that is open may hold edits: it is left first, and the other one then takes its place. */
  const setEditor = useStableCallback((event: Occurrence | null) => {
    const waits = event && editor && event.occurrenceId !== editor.occurrenceId;
    if (!waits) showEditor(event ?? nextEditor);
    setNextEditor(waits ? event : null);
  });
  const keepEditor = useStableCallback(() => setNextEditor(null));

  const act = ({ kind, event }: GroupAction): void =>
    kind === 'edit' ? setEditor(event) : showInSchedule(event);

  /** An action of the details, which leave first. */
  const leaveDetails = useStableCallback((action: GroupAction) => {
    setDetails(null);
    if (group) groupAction.current = action;
    else act(action);
  });
  const finishGroupDetails = useStableCallback(() => {
    const action = groupAction.current;
    groupAction.current = null;
    if (!action) return;
    setGroup(null);
    act(action);
  });
  const openGroup = useStableCallback((events: readonly Occurrence[]) => {
    const [first, ...others] = events;
    if (others.length > 0) setGroup(events);
    else if (first) setDetails(first);
  });
  const previewDay = useStableCallback((day: MatterDay) => setPreviewedDay(day.id));

  return {
    details,
    setDetails,
    editor,
    setEditor,
    /** Whether another form waits for the open one to be left. */
    leavesEditor: nextEditor !== null,
    keepEditor,
    searching,
    setSearching,
    adding,
    setAdding,
    previewedDay,
    setPreviewedDay,
    previewDay,
    daySheet,
    setDaySheet,
    group,
    setGroup,
    openGroup,
    leaveDetails,
    finishGroupDetails,
  };
}

export type ScheduleSheetsState = ReturnType<typeof useScheduleSheets>;
