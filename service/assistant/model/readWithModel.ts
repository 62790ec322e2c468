import { z } from 'zod';
import type { Reading, ReadMessage } from '../runs/reader';
import { type Task, taskSchema } from '../tasks';
import { instructionsFor } from './instructions';
import { askModelServer, ModelFailure, type ModelServer } from './modelServer';

const DEADLINE_MS = 25_000;
const MOST_TASKS = 20;

const replySchema = z.object({
  choices: z.array(z.object({ message: z.object({ content: z.string() }) })).min(1),
});
const answerSchema = z.object({ tasks: z.array(taskSchema).min(1).max(MOST_TASKS) });

/** Models like to wrap their JSON in words or marks. */
function jsonIn(text: string): unknown {
  try {
    return JSON.parse(text.slice(text.indexOf('{'), text.lastIndexOf('}') + 1));
  } catch {
    return undefined;
  }
}

/** Notes are kept and forgotten without a review, and nothing is deleted on a guess: the user's own words must ask for it. */
function isAskedFor(task: Task, { text }: Reading): boolean {
  if (task.kind === 'remember' || task.kind === 'forget') return /记|忘/.test(text);
  const isDeletion = task.kind === 'cancel' || (task.kind === 'days' && task.isCancelled);
  return !isDeletion || /取消|删|去掉|划掉|撤|推掉|停|不|别|算/.test(text);
}

async function askForTasks(
  server: ModelServer,
  reading: Reading,
  signal: AbortSignal,
  deadline: number,
): Promise<readonly Task[]> {
  const messages = [
    { role: 'system', content: instructionsFor(reading) },
    { role: 'user', content: reading.text },
  ];
  const body = JSON.stringify({ model: server.model, messages, temperature: 0 });
  const reply = replySchema.safeParse(
    await askModelServer(server, { path: '/chat/completions', body, signal, deadline }),
  );
  const { data: answer } = answerSchema.safeParse(jsonIn(reply.data?.choices[0]?.message.content ?? ''));
  const tasks = answer?.tasks.filter((task) => isAskedFor(task, reading)) ?? [];
  if (tasks.length === 0) throw new ModelFailure('it answers with something else than tasks');
  return tasks;
}

const FELL_BACK: Task = { kind: 'say', text: '语言模型暂时没有回应，这次按常用说法理解，请仔细核对。' };

/**
 * Has a language model read messages. It can only name tasks, which are checked and reviewed like all others. When it is
 * slow or answers nonsense, the rules read the message instead.
 */
export const readWithModel =
  (server: ModelServer, byRule: ReadMessage, deadline = DEADLINE_MS): ReadMessage =>
  async (reading, signal) => {
    try {
      return await askForTasks(server, reading, signal, deadline);
    } catch (error) {
      if (!(error instanceof ModelFailure)) throw error;
      console.warn(`The language model is of no use: ${error.message}.`);
      return [...(await byRule(reading, signal)), FELL_BACK];
    }
  };
