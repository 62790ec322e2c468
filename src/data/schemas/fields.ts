import * as z from 'zod';

/** A whole number from `least` to `most`, both included. */
export const whole = (least: number, most: number) => z.int().check(z.gte(least), z.lte(most));

/** A text of `least` to `most` UTF-16 code units. */
export const text = (least: number, most: number) =>
  least > 0 ? z.string().check(z.minLength(least), z.maxLength(most)) : z.string().max(most);

/** A text that loses its outer white space before it is measured. */
export const trimmedText = (least: number, most: number) =>
  z.string().check(z.trim(), z.minLength(least), z.maxLength(most));

export const minuteOfDay = whole(0, 1439);

/** In minutes: a little over a year at most. */
export const itemDuration = whole(1, 527040);

/** A version name such as "1.4.0-beta+2". */
export const appVersionText = text(1, 32).regex(/^[0-9A-Za-z.+-]+$/);

/** An instant in UTC, such as "2026-03-10T09:00:00Z". */
export const utcInstant = z.iso.datetime();

/** An instant that may also name its offset, such as "2026-03-10T17:00:00+08:00". */
export const offsetInstant = z.iso.datetime({ offset: true });

/** A date by its form alone, which is all that records from the cloud promise. */
export const dateText = z.string().regex(/^\d{4}-\d{2}-\d{2}$/);

/** A day that the calendar has. */
export const dateKey = z.iso.date('Use a valid calendar date.');

/**
 * The core's own type of a record, as long as the schema yields exactly that one. A field added, dropped or loosened on
 * one side alone does not compile.
 */
export type CoreRecord<Core, Parsed extends Identical<Core, Parsed>> = Parsed extends Core ? Core : never;

type Identical<A, B> =
  (<T>() => T extends A ? 1 : 2) extends <T>() => T extends B ? 1 : 2 ? unknown : ['differs from', A];
