/** Whether a JSON value is an object, not a list. */
export const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

export const isText = (value: unknown): value is string => typeof value === 'string';

export const isFilledText = (value: unknown): value is string => isText(value) && value !== '';

export const isNullableText = (value: unknown): value is string | null => value === null || isText(value);
