/** A browser's back button belongs to its history. */
export const onBackKey =
  (_listener: () => boolean): (() => void) =>
  () =>
    undefined;
