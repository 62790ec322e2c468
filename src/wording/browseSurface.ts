const channels = (color: string): number[] =>
  [1, 3, 5].map((at) => Number.parseInt(color.slice(at, at + 2), 16));

/** The surface of an event's card: its colour, softened by the page behind it. Both are "#RRGGBB". */
export function browseSurface(canvas: string, background: string): string {
  const under = channels(canvas);
  // 45 parts of the page and 55 of the colour, in whole numbers so that halves are exact.
  const mixed = channels(background).map((value, index) =>
    Math.round((9 * (under[index] ?? 0) + 11 * value) / 20),
  );
  return `rgb(${mixed.join(', ')})`;
}
