import { type Task, taskSchema } from '../tasks';

const MOST_TASKS = 20;

/** The last list called "tasks" in what a model writes: it likes to think aloud, and to wrap its JSON in words. */
function listIn(text: string): string | undefined {
  const start = [...text.matchAll(/"tasks"\s*:\s*(?=\[)/g)].at(-1);
  if (!start) return undefined;
  const from = start.index + start[0].length;
  let depth = 0;
  let isQuoted = false;
  for (let at = from; at < text.length; at++) {
    const mark = text[at] ?? '';
    if (isQuoted && mark === '\\') at++;
    else if (mark === '"') isQuoted = !isQuoted;
    else if (!isQuoted && '[{'.includes(mark)) depth++;
    else if (!isQuoted && ']}'.includes(mark) && --depth === 0) return text.slice(from, at + 1);
  }
  return undefined;
}

/** Models write null, or nothing between quotation marks, for what they were asked to leave out. */
const withoutEmpty = (_: string, value: unknown): unknown =>
  value === null || value === '' || (Array.isArray(value) && value.length === 0) ? undefined : value;

function valuesIn(text: string): readonly unknown[] {
  try {
    const values: unknown = JSON.parse(listIn(text) ?? '', withoutEmpty);
    return Array.isArray(values) ? values : [];
  } catch {
    return [];
  }
}

const retyped = (value: unknown, wanted: string): unknown => {
  if (wanted === 'number' && typeof value === 'string') return Number(value);
  return wanted === 'string' && typeof value === 'number' ? String(value) : value;
};

/** A task as it was written, or with its numbers taken from texts, such as "540", and the other way round. */
function taskOf(value: unknown): Task | undefined {
  const { data, error } = taskSchema.safeParse(value);
  if (!error) return data;
  for (const issue of error.issues) {
    const key = issue.path.at(-1);
    if (issue.code !== 'invalid_type' || key === undefined) continue;
    const owner = Object(
      issue.path.slice(0, -1).reduce((part, name) => Reflect.get(Object(part), name), value),
    );
    Reflect.set(owner, key, retyped(Reflect.get(owner, key), issue.expected));
  }
  return taskSchema.safeParse(value).data;
}

interface ModelAnswer {
  tasks: readonly Task[];
  /** Some of what it asks for is nothing that the assistant can do. */
  isPartial: boolean;
}

/** What a model has answered, as far as it can be used. */
export function readAnswer(text: string): ModelAnswer {
  const values = valuesIn(text);
  const tasks = values.slice(0, MOST_TASKS).flatMap((value) => taskOf(value) ?? []);
  return { tasks, isPartial: tasks.length < values.length };
}
