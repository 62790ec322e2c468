import { type SizeClass, spacing, tabBarItemHeight } from '@/theme';

const FLOATING_BUTTON_ROOM = 12 + 48 + 16;
const GAP = 12;

/** How high a toast stands above the window's bottom: over the tab bar and the floating button. */
export const toastBottom = (bottomInset: number, sizeClass: SizeClass): number => {
  const tabBar = spacing.xs + tabBarItemHeight + Math.max(spacing.xs, bottomInset);
  return (sizeClass === 'regular' ? bottomInset : tabBar) + FLOATING_BUTTON_ROOM + GAP;
};
