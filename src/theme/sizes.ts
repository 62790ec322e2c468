export const radii = { container: 24, card: 18, control: 16, mark: 6, pill: 999 };

export const spacing = { xxs: 4, xs: 8, sm: 12, md: 16, lg: 20, xl: 24, xxl: 32 };

/** The horizontal margin of pages. */
export const pageGutter = spacing.lg;

export const iconSizes = { sm: 16, md: 20, lg: 24 };

/** The least height of anything pressable, and the least width of a control that is only an icon. */
export const minTouchTarget = 48;

/** Of the bottom tab bar, which keeps `spacing.xs` free above and at least as much below. */
export const tabBarItemHeight = 54;

export type SizeClass = 'compact' | 'regular';

export const regularLayoutMinWidth = 700;
export const regularLayoutMinHeight = 600;

/** Whether a window is large enough for the wide layout. */
export const sizeClassFor = (width: number, height: number): SizeClass =>
  width >= regularLayoutMinWidth && height >= regularLayoutMinHeight ? 'regular' : 'compact';
