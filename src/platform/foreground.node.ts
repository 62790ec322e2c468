/** Tests have no foreground to come back to. */
export const onForeground =
  (_listener: () => void): (() => void) =>
  () =>
    undefined;

export const watchForeground = (listener: (active: boolean) => void): (() => void) => {
  listener(true);
  return () => undefined;
};
