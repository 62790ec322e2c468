import * as z from 'zod';

const { core, INVALID } = z;

/** Gives what the schema would make of a value, or `INVALID` where only the schema itself can tell. */
type Read = (value: unknown) => unknown;
type Test = (value: unknown) => boolean;

const lengthOf = (value: unknown): number =>
  typeof value === 'string' || Array.isArray(value) ? value.length : Number.NaN;

const testOf = (check: z.core.$ZodCheck): Test | null => {
  if (check instanceof core.$ZodCheckMinLength) {
    const { minimum } = check._zod.def;
    return (value) => lengthOf(value) >= minimum;
  }
  if (check instanceof core.$ZodCheckMaxLength) {
    const { maximum } = check._zod.def;
    return (value) => lengthOf(value) <= maximum;
  }
  if (check instanceof core.$ZodCheckGreaterThan && check._zod.def.inclusive) {
    const least = Number(check._zod.def.value);
    return (value) => Number(value) >= least;
  }
  if (check instanceof core.$ZodCheckLessThan && check._zod.def.inclusive) {
    const most = Number(check._zod.def.value);
    return (value) => Number(value) <= most;
  }
  if (check instanceof core.$ZodCheckNumberFormat) {
    return check._zod.def.format === 'safeint' ? Number.isSafeInteger : null;
  }
  if (
    check instanceof core.$ZodCheckRegex ||
    check instanceof core.$ZodISODate ||
    check instanceof core.$ZodISODateTime
  ) {
    const { pattern } = check._zod.def;
    return pattern ? (value) => pattern.test(String(value)) : null;
  }
  if (check instanceof core.$ZodCustom) {
    const { fn, when } = check._zod.def;
    return when ? null : (value) => fn(value) === true;
  }
  return null;
};

const isObject = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

const passing =
  (test: Test): Read =>
  (value) =>
    test(value) ? value : INVALID;

const objectReader = ({ shape, catchall }: z.core.$ZodObjectDef): Read | null => {
  if (!(catchall instanceof core.$ZodNever)) return null;
  const fields = Object.entries(shape).map(([name, field]) => ({
    name,
    isOptional: field instanceof core.$ZodOptional,
    read: readerOf(field instanceof core.$ZodOptional ? field._zod.def.innerType : field),
  }));
  return (value) => {
    if (!isObject(value)) return INVALID;
    const result: Record<string, unknown> = {};
    let unread = 0;
    for (const _ in value) unread += 1;
    for (const { name, isOptional, read } of fields) {
      const stored = value[name];
      if (stored === undefined && isOptional && !(name in value)) continue;
      const field = read(stored);
      if (field === INVALID || field === undefined) return INVALID;
      result[name] = field;
      unread -= 1;
    }
    return unread === 0 ? result : INVALID;
  };
};

const arrayReader = (element: z.core.$ZodType): Read => {
  const read = readerOf(element);
  return (value) => {
    if (!Array.isArray(value)) return INVALID;
    const result = value.map(read);
    return result.includes(INVALID) ? INVALID : result;
  };
};

const recordReader = ({ keyType, valueType }: z.core.$ZodRecordDef): Read | null => {
  if (!(keyType instanceof core.$ZodString) || keyType._zod.def.checks) return null;
  const read = readerOf(valueType);
  return (value) => {
    if (!isObject(value)) return INVALID;
    const result: Record<string, unknown> = {};
    for (const key in value) {
      const entry = key === '__proto__' ? INVALID : read(value[key]);
      if (entry === INVALID) return INVALID;
      result[key] = entry;
    }
    return result;
  };
};

const unionReader = ({ options, discriminator }: z.core.$ZodDiscriminatedUnionDef): Read => {
  const readers = new Map<unknown, Read>();
  for (const option of options) {
    const read = readerOf(option);
    for (const value of option._zod.propValues?.[discriminator] ?? []) readers.set(value, read);
  }
  return (value) => (isObject(value) ? (readers.get(value[discriminator])?.(value) ?? INVALID) : INVALID);
};

const uncheckedReader = (schema: z.core.$ZodType): Read | null => {
  if (schema instanceof core.$ZodString) return passing((value) => typeof value === 'string');
  if (schema instanceof core.$ZodNumber) return passing(Number.isFinite);
  if (schema instanceof core.$ZodBoolean) return passing((value) => typeof value === 'boolean');
  if (schema instanceof core.$ZodEnum || schema instanceof core.$ZodLiteral) {
    const values: ReadonlySet<unknown> = schema._zod.values;
    return passing((value) => values.has(value));
  }
  if (schema instanceof core.$ZodNullable) {
    const read = readerOf(schema._zod.def.innerType);
    return (value) => (value === null ? null : read(value));
  }
  if (schema instanceof core.$ZodObject) return objectReader(schema._zod.def);
  if (schema instanceof core.$ZodArray) return arrayReader(schema._zod.def.element);
  if (schema instanceof core.$ZodRecord) return recordReader(schema._zod.def);
  if (schema instanceof core.$ZodDiscriminatedUnion) return unionReader(schema._zod.def);
  if (schema instanceof core.$ZodPreprocess) {
    const { in: before, out } = schema._zod.def;
    const { transform } = before._zod.def;
    const read = readerOf(out);
    return (value) => read(transform(value, { value, issues: [] }));
  }
  return null;
};

const readerOf = (schema: z.core.$ZodType): Read => {
  const checks = [...(schema instanceof core.$ZodCheck ? [schema] : []), ...(schema._zod.def.checks ?? [])];
  const tests = checks.map(testOf).filter((test) => test !== null);
  const read = uncheckedReader(schema);
  if (!read || tests.length < checks.length) {
    return (value) => {
      const result = schema._zod.run({ value, issues: [] }, { async: false });
      return result instanceof Promise || result.issues.length > 0 ? INVALID : result.value;
    };
  }
  return tests.reduce<Read>(
    (readSoFar, test) => (value) => {
      const result = readSoFar(value);
      return result !== INVALID && test(result) ? result : INVALID;
    },
    read,
  );
};

function parserOf<Schema extends z.ZodType>(schema: Schema): (value: unknown) => z.output<Schema> | z.INVALID;
function parserOf(schema: z.ZodType): Read {
  let read: Read | undefined;
  return (value) => {
    read ??= readerOf(schema);
    return read(value);
  };
}

/**
 * The same schema, some five times as fast at valid values on phones, whose engine can't compile code while it runs.
 * What it refuses goes through the schema itself, which alone finds the issues.
 */
export const withFastPath = <Schema extends z.ZodType>(schema: Schema): Schema =>
  z.withParser(schema, parserOf(schema));
