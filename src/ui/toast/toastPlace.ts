import type { SizeClass } from '@/theme';

const TAB_BAR = 62;
const LEAST_TAB_BAR_INSET = 8;
const FLOATING_BUTTON_ROOM = 12 + 48 + 16;
const GAP = 12;

/** How high a toast stands above the window's bottom: over the tab bar and the floating button. */
export const toastBottom = (bottomInset: number, sizeClass: SizeClass): number => {
  const base = sizeClass === 'regular' ? bottomInset : Math.max(LEAST_TAB_BAR_INSET, bottomInset) + TAB_BAR;
  return base + FLOATING_BUTTON_ROOM + GAP;
};
