const texts = new WeakMap<object, string>();

const partText = (part: unknown): string => {
  if (typeof part !== 'object' || part === null) return JSON.stringify(part) ?? 'null';
  const known = texts.get(part);
  if (known !== undefined) return known;
  const text = JSON.stringify(part);
  texts.set(part, text);
  return text;
};

/**
 * The JSON text of a shared state, as `JSON.stringify` gives it. Thousands of records are as they were at the last
 * writing, and nobody can have altered them: their texts are kept.
 */
export const sharedJsonText = (state: object): string => {
  let text = '';
  const write = (value: unknown, depth: number): void => {
    if (depth === 0 || typeof value !== 'object' || value === null) {
      text += partText(value);
      return;
    }
    const isList = Array.isArray(value);
    let before = isList ? '[' : '{';
    for (const [name, part] of Object.entries(value)) {
      if (part === undefined && !isList) continue;
      text += isList ? before : `${before}${JSON.stringify(name)}:`;
      write(part, depth - 1);
      before = ',';
    }
    if (before !== ',') text += before;
    text += isList ? ']' : '}';
  };
  write(state, 2);
  return text;
};
