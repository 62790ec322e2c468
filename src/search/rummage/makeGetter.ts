/** How to read an object's text: a function, a path of property names, or a name («a.b» is a path too). */
export type Key<T> = string | readonly string[] | ((item: T) => unknown);

export interface KeyOptions<T> {
  key?: Key<T>;
  /** Several keys; ignored when `key` is given. */
  keys?: readonly Key<T>[];
}

export type Getter<T> = (item: T) => unknown;

const read = (value: unknown, name: string): unknown => Reflect.get(Object(value), name);

function walk(item: unknown, path: readonly string[]): unknown {
  let value = item;
  for (const name of path) {
    if (!value) break;
    value = read(value, name);
  }
  return value;
}

export function makeGetter<T>(key: Key<T>): Getter<T> {
  if (typeof key === 'function') return key;
  if (typeof key !== 'string') return (item) => walk(item, key);
  if (!key.includes('.')) return (item) => read(item, key);
  const path = key.split('.');
  return (item) => {
    const whole = read(item, key);
    return whole === undefined ? walk(item, path) : whole;
  };
}
