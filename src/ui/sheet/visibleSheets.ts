import { createPublished, useStore } from '@/state';

const visible = createPublished<ReadonlySet<symbol>>(new Set());

/** Counts a sheet as being on screen until the returned function is called. */
export const registerVisibleSheet = (): (() => void) => {
  const token = Symbol('visible sheet');
  visible.set(new Set([...visible.snapshot(), token]));
  return () => visible.set(new Set([...visible.snapshot()].filter((other) => other !== token)));
};

/** Whether any sheet is on screen. */
export const useAnySheetVisible = (): boolean => useStore(visible, ({ size }) => size > 0);
