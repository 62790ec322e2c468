/** One thing to measure. */
export interface Figure {
  name: string;
  run: () => unknown;
  /** Runs before each measured run, unmeasured. */
  prepare?: () => unknown;
  /** The most that the figure may be, as a ratio to the yardstick. */
  limit?: number;
  /** What the figure is held against: something plain done with the same data. */
  yardstick?: () => unknown;
}

export type Report = (figure: Figure) => void;
