/** Tests have no foreground to come back to. */
export const onForeground =
  (_listener: () => void): (() => void) =>
  () =>
    undefined;
