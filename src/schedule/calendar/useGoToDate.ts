import { useEffect, useRef, useState } from 'react';
import type { DateKey } from '@/core';
import { feedback } from '@/platform/feedback';
import { monthOf, rowOf } from './calendarView';
import { readDateDigits } from './dateDigits';
import type { StripCalendarLayout } from './stripCalendarLayout';
import type { StripCalendar } from './useStripCalendar';

const ABOVE_KEYBOARD = 8;
const ROWS = 6;

/** The rows of the grid that fit above the keyboard, and how many it is moved up to show the wanted one. */
export function rowsAboveKeyboard(
  layout: Pick<StripCalendarLayout, 'height' | 'gridTop' | 'rowHeight'>,
  keyboardOffset: number | null,
  wantedRow: number,
): { rows: number; scrolled: number } {
  const space = (keyboardOffset ?? layout.height) - layout.gridTop - ABOVE_KEYBOARD;
  const rows = Math.max(1, Math.min(ROWS, Math.floor(space / layout.rowHeight)));
  return { rows, scrolled: Math.max(0, wantedRow - rows + 1) };
}

/** The date that is being typed into the calendar. */
export function useGoToDate({ editing, fadeTo, month, weekStart }: StripCalendar, focusRow: number) {
  const [digits, setDigits] = useState('');
  if (!editing && digits !== '') setDigits('');

  const reading = readDateDigits(digits);
  const target: DateKey | undefined = reading.kind === 'date' ? reading.date : undefined;
  const typedMonth =
    reading.kind === 'empty' ? undefined : target ? monthOf(target) : monthOfReading(reading);
  useEffect(() => {
    if (editing && typedMonth) fadeTo(typedMonth);
  }, [editing, typedMonth, fadeTo]);

  const state = reading.kind === 'date' || reading.kind === 'invalid' ? reading.kind : '';
  const lastState = useRef(state);
  useEffect(() => {
    if (state === lastState.current) return;
    lastState.current = state;
    if (state === 'date') feedback.tick();
    if (state === 'invalid') feedback.warning();
  }, [state]);

  return {
    digits,
    setDigits,
    target,
    reason: reading.kind === 'invalid' ? reading.reason : undefined,
    wantedRow: target ? rowOf(month, weekStart, target) : focusRow,
  };
}

const monthOfReading = (reading: ReturnType<typeof readDateDigits>): DateKey | undefined =>
  'month' in reading ? reading.month : undefined;

export type GoToDate = ReturnType<typeof useGoToDate>;
