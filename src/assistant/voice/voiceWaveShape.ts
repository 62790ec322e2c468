const BAR_ROOM = 7;
const GAP = 4;
const MOST_BARS = 100;
const QUIETEST_DB = 55;
const LOWEST = 0.12;

const within = (value: number, least: number, most: number): number => Math.max(least, Math.min(most, value));

/** How many bars fill a row. */
export const voiceWaveBarCount = (width: number): number =>
  within(Math.floor((Math.max(0, width) + GAP) / BAR_ROOM), 1, MOST_BARS);

/** How high the bars stand at a loudness, of their full height. */
export const voiceWaveLevel = (decibels: number | undefined): number =>
  decibels !== undefined && Number.isFinite(decibels)
    ? within((decibels + QUIETEST_DB) / QUIETEST_DB, LOWEST, 1)
    : LOWEST;
