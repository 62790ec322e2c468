import type { Palette } from '@/theme';

interface ButtonColors {
  fill: string;
  label: string;
  border?: string;
}

/** The colours of a button by its kind. */
export function buttonColors(colors: Palette, secondary: boolean, destructive: boolean): ButtonColors {
  if (secondary && destructive) return { fill: colors.surface, label: colors.danger, border: colors.danger };
  if (destructive) return { fill: colors.danger, label: colors.onAccent };
  return secondary
    ? { fill: colors.accentSoft, label: colors.ink }
    : { fill: colors.accent, label: colors.onAccent };
}

export function buttonOpacity(disabled: boolean, busy: boolean, pressed: boolean): number {
  if (disabled) return 0.4;
  return busy || pressed ? 0.7 : 1;
}
