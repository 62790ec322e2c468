import type { MatterDay, Occurrence } from '@/core';

/** What is open over the days; one thing at a time. */
export type DaysSheet =
  | { kind: 'sort' }
  | { kind: 'menu'; id: string }
  /** Without a day a new one is made. */
  | { kind: 'editor'; day: MatterDay | null }
  | { kind: 'share'; day: MatterDay }
  | { kind: 'archive'; day: MatterDay }
  | { kind: 'delete'; day: MatterDay }
  | { kind: 'event'; event: Occurrence }
  | { kind: 'eventEditor'; event: Occurrence };

/** Every opening is one of its own, also that of a sheet which is still on its way out. */
export type OpenSheet = DaysSheet & { opening: number };

type SheetOf<Kind> = Extract<DaysSheet, { kind: Kind }> & { opening: number };

const isKind = <Kind extends DaysSheet['kind']>(sheet: OpenSheet, kind: Kind): sheet is SheetOf<Kind> =>
  sheet.kind === kind;

/** The open sheet if it is of a kind. */
export const sheetOf = <Kind extends DaysSheet['kind']>(
  sheet: OpenSheet | null,
  kind: Kind,
): SheetOf<Kind> | null => (sheet && isKind(sheet, kind) ? sheet : null);
