import type { Reading, ReadMessage } from '../runs/reader';
import { type Task, taskSchema } from '../tasks';
import { type Context, timesIn } from './clauseReader';
import { clausesOf, type PartKind } from './clauses';
import { draftOf } from './creations';
import { PLACE, UNTIL, withoutDay } from './details';
import { GAP } from './gaps';
import { findNames } from './names';
import { isJustNote } from './records';
import { tidied } from './tidied';
import { readTimes } from './timeText';
import { asCorrection, EXAMPLES, readTalk, readWhole } from './wholeMessages';
import { dayOf, withClause } from './withClause';
import { plain, titleOf } from './wording';

/** "帮我记个事" only leads up to what follows. */
const LEADS_UP = /^(?:记|说|有)一?[个件]事(?:情|儿)?$/;

function kindOf(part: string, reading: Reading): PartKind {
  if (plain(part) === '' || LEADS_UP.test(plain(part))) return 'nothing';
  if (PLACE.test(plain(part)) || UNTIL.test(plain(part))) return 'detail';
  const { rest, dates, startMinute, duration, leads } = readTimes(part, reading);
  const isTimed = dates !== undefined || startMinute !== undefined;
  if (titleOf(rest) !== '' || /闹钟/.test(part)) return isTimed ? 'timed' : 'untimed';
  if (leads.length > 0 || !isTimed) return leads.length > 0 || duration !== undefined ? 'detail' : 'untimed';
  return /提醒/.test(part) ? 'timed' : 'time';
}

/** Reads a time alone as the answer to the question for one. */
function readAnswer(text: string, reading: Reading): Task[] | undefined {
  const { asked } = reading;
  if (!asked) return undefined;
  const { title } = asked;
  // As if it had been said at once: "明天下午3点" and "给王总回电话" go together.
  const draft =
    titleOf(readTimes(plain(text), reading).rest) === ''
      ? draftOf(`${plain(text)}${title}`, { reading, tasks: [] })
      : undefined;
  return draft?.date ? [{ kind: 'create', ...withoutDay(asked), ...draft, title }] : undefined;
}

/** What the sentences of a message ask for, and what of them nothing is known of. */
function readSentences(reading: Reading): { tasks: readonly Task[]; unknown: readonly string[] } {
  const text = asCorrection(tidied(reading.text), reading);
  const whole = readWhole(text) ?? readAnswer(text, reading) ?? readTalk(text, reading);
  if (whole) return { tasks: whole, unknown: [] };
  const unknown: string[] = [];
  const [personBefore] = findNames(reading.earlier.at(-1) ?? '', reading.people);
  let context: Context = { reading, tasks: [], ...(personBefore && { personBefore }) };
  const clauses = clausesOf(text, (part) => kindOf(part, reading));
  for (const [index, clause] of clauses.entries()) {
    const tasks = withClause(clause, context, index < clauses.length - 1);
    if (!tasks) unknown.push(clause);
    const { dates, isDateSaid } = timesIn(clause, context);
    // "9点开会，10点见客户" are on one day, whichever it is.
    const isPlaced = dates !== undefined && dates.from === dayOf(tasks?.at(-1));
    context = {
      ...context,
      tasks: tasks ?? context.tasks,
      person: findNames(clause, reading.people)[0] ?? context.person,
      dates: dates && (isDateSaid || isPlaced) ? { from: dates.from, to: dates.from } : context.dates,
      isNoting: isJustNote(clause),
    };
  }
  return { tasks: context.tasks, unknown };
}

/** Reads a message by the sentences that people use here, without any network. */
export const readByRule: ReadMessage = async (reading) => {
  const { tasks, unknown } = readSentences(reading);
  // What no item can have, such as "999周", was misread.
  const possible = tasks.filter((task) => taskSchema.safeParse(task).success);
  if (unknown.length === 0 && tasks.length > 0 && possible.length === tasks.length) return tasks;
  const missed = unknown.map((clause) => `“${clause.replaceAll(GAP, '，')}”`).join('');
  return [...possible, { kind: 'say', text: `${missed}我没看懂。${EXAMPLES}` }];
};
