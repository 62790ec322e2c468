import type { Palette } from '@/theme';

/** The style variables by which colour classes find the palette: the channels of each colour. */
export const colorVariables = (palette: Palette): Record<string, string> =>
  Object.fromEntries(
    Object.entries(palette).map(([role, color]) => [
      `--color-${role.replace(/[A-Z]/g, (letter) => `-${letter.toLowerCase()}`)}`,
      [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16)).join(' '),
    ]),
  );
