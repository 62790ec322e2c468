/**
 * A record in which every field is named, `undefined` for none. Where records are put together field by field, the
 * compiler then asks for one that is added later.
 */
export type EveryField<T> = { [F in keyof Required<T>]: T[F] };

/** The record without the fields that hold nothing. */
export function present<T extends object>(record: T): T {
  const result = { ...record };
  for (const name in result) if (result[name] === undefined) delete result[name];
  return result;
}

/** A list in an order of its own that must name every member of a union; the compiler tells which is missing. */
export const everyOf =
  <Member extends string>() =>
  <const List extends readonly string[]>(
    list: List & ([Exclude<Member, List[number]>] extends [never] ? unknown : Exclude<Member, List[number]>),
  ): List =>
    list;
