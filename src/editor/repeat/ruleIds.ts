const randomPart = (): string => Math.random().toString(36).slice(2, 8);

/** The id of a new schedule or time of a repeat rule. */
export const newRuleId = (kind: 'schedule' | 'time'): string =>
  `${kind}-${Date.now().toString(36)}-${randomPart()}`;
