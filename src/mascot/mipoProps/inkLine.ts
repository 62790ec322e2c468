/** Where the line begins, and how long it is. */
export const INK = { x: 7.4, y: 18.3, length: 9.2 };

const WAVE = 0.45;
const HALF_WAVE = 2.3;

/** The wavy line that the pencil writes. */
export const inkY = (x: number): number => {
  'worklet';
  return INK.y - WAVE * Math.sin((Math.PI * (x - INK.x)) / HALF_WAVE);
};

/** The part of the line that is written so far. */
export const inkPath = (written: number): string => {
  'worklet';
  const steps = Math.max(1, Math.ceil(40 * written));
  let path = `M${INK.x} ${INK.y}`;
  for (let step = 1; step <= steps; step++) {
    const x = INK.x + (INK.length * written * step) / steps;
    path += `L${x.toFixed(2)} ${inkY(x).toFixed(2)}`;
  }
  return path;
};
