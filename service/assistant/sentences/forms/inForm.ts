/** Ways to put a thing, each with the one that the readers know. They are tried in their order. */
export type Forms = readonly [RegExp, string | ((...groups: string[]) => string)][];

export const inForm = (text: string, known: Forms): string =>
  known.reduce(
    (words, [form, meant]) =>
      typeof meant === 'string' ? words.replace(form, meant) : words.replace(form, meant),
    text,
  );
