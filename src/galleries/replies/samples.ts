/** Samples by the names on their pills, in that order. */
export type Samples<Sample> = ReadonlyMap<string, Sample>;

export const samplesOf = <Sample>(samples: Record<string, Sample>): Samples<Sample> =>
  new Map(Object.entries(samples));
