/** Orders texts by code unit: the same on every engine, and far cheaper than locale rules. */
export const compareText = (a: string, b: string): number => (a < b ? -1 : a > b ? 1 : 0);
