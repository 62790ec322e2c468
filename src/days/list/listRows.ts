import type { MatterDay } from '@/core';
import type { DaySections } from './listFor';

/** A line of the scrolling list below the deck. */
export type ListRow = { kind: 'day'; key: string; day: MatterDay } | { kind: 'ended'; key: string };

const dayRow = (day: MatterDay): ListRow => ({ kind: 'day', key: day.id, day });

/** The days still ahead or counted up, then those that have passed under their label. */
export const listRows = ({ active, ended }: DaySections): ListRow[] => [
  ...active.map(dayRow),
  ...(ended.length > 0 ? [{ kind: 'ended' as const, key: 'ended label' }] : []),
  ...ended.map(dayRow),
];

interface RowHeights {
  /** What stands above the rows. */
  start: number;
  day: number;
  label: number;
}

/** Where a row lies, so that a long list can jump. */
export function rowLayout(rows: readonly ListRow[], index: number, { start, day, label }: RowHeights) {
  const labelAt = rows.findIndex(({ kind }) => kind === 'ended');
  const passesLabel = labelAt >= 0 && index > labelAt;
  return {
    index,
    length: index === labelAt ? label : day,
    offset: start + index * day + (passesLabel ? label - day : 0),
  };
}
