/** Only Metro's builds know the name; Node's tests count as development. */
const isDevelopment = (): boolean => typeof __DEV__ === 'undefined' || __DEV__;

const freezeAll = (value: unknown): void => {
  if (typeof value !== 'object' || value === null || Object.isFrozen(value)) return;
  for (const part of Object.values(value)) freezeAll(part);
  Object.freeze(value);
};

/** Lets development fail where shared data would be altered. Phones are spared the work. */
export const freezeShared = <T>(value: T): T => {
  if (isDevelopment()) freezeAll(value);
  return value;
};
