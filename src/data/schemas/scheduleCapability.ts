/** Tells the service which generation of schedule records the sender understands. */
export const SCHEDULE_CAPABILITY_HEADER = 'X-Wrenfold-Schedule';
export const SCHEDULE_CAPABILITY_VERSION = '2';

/** The generation that a header announces; 1 when it is absent or not a number. */
export const scheduleCapability = (header: string | readonly string[] | null | undefined): number => {
  const value = typeof header === 'string' ? header : header?.[0];
  return value !== undefined && /^[1-9]\d{0,3}$/.test(value) ? Number(value) : 1;
};

const secondGenerationKeys = ['titleFromEvent', 'seriesRootId', 'windowStart', 'windowEnd'];

const isLongerThanDay = (minutes: unknown): boolean => typeof minutes === 'number' && minutes > 1440;

const isSecondGenerationField = ([name, value]: [string, unknown]): boolean =>
  secondGenerationKeys.includes(name) ||
  ((name === 'duration' || name === 'durationMinutes') && isLongerThanDay(value)) ||
  (name === 'scope' && value === 'following') ||
  (name === 'alarm' && value === true);

/** Whether a JSON value holds, at any depth, something that the first generation can't read. */
export const requiresScheduleV2 = (value: unknown): boolean =>
  typeof value === 'object' &&
  value !== null &&
  (Array.isArray(value)
    ? value.some(requiresScheduleV2)
    : Object.entries(value).some((field) => isSecondGenerationField(field) || requiresScheduleV2(field[1])));
