import type { Reading, ReadMessage } from '../runs/reader';
import type { Task, TaskOf } from '../tasks';
import type { Context } from './clauseReader';
import { timesIn } from './clauseReader';
import { clausesOf } from './clauses';
import { movedInstead, readCorrection } from './corrections';
import { readCountDay } from './countDays';
import { addDetail, addNote, draftOf, isNoteOn, readCreation } from './creations';
import { findNames } from './names';
import { readQuestion } from './questions';
import { isJustNote, readCustomerChange, readMoreOf, readRecord, withRecord } from './records';
import { readTimes } from './timeText';
import { plain, tidied, titleOf } from './wording';

const REMEMBER = /^(?:(?:请|帮我|你)*(?:记住|牢记|要记得我|记得我)[:：，, ]?)(.+)$/s;
const FORGET = /^(?:请|帮我|你)*(?:忘记|忘掉|忘了|不用记|别记)(?:了|住)?[:：，, ]?(.+)$/s;
const RECALL = /^你?(?:都)?(?:记住了?|记得)(?:我)?(?:的)?(?:些)?(?:什么|哪些|啥)|记忆(?:里|中)?(?:有|都有)/;
const WITHDRAW =
  /^(?:撤回|撤销|算了|不用了|都?不要了|取消)(?:吧|了)?$|^算了.?不.{1,2}了$|^(?:撤回|撤销|取消|不要)(?:刚才|刚刚|上面|这些|那些|全部|所有|以上)?(?:的|那些|这些)?(?:改动|提议|建议|内容|安排)?(?:都|全)?(?:吧|了)?$/;

/** "不对，是后天" corrects what was proposed last. */
const MISTAKEN = /^(?:不对|错了|说错了|搞错了)[，,。 ]*(?:应该)?(?:是)?/;

const EXAMPLES =
  '可以这样说：“明天下午3点见李姐”“把明天的例会改到后天”“这周有什么安排”“哪些客户超过两周没联系了”。';

const talk: readonly [RegExp, string][] = [
  [/^(?:你好|您好|嗨|哈喽|在吗|在不在|早上好|早|晚上好|hi|hello)$/i, `你好。${EXAMPLES}`],
  [/^(?:谢谢|多谢|感谢|辛苦)/, '不客气。'],
  [/^(?:好|好的|嗯|行|可以|收到|知道了|ok)$/i, '好的。'],
  [/(?:会|能|可以)(?:帮我)?(?:做|干)(?:些|点)?(?:什么|啥)|怎么用|^帮助$/, EXAMPLES],
];

const readTalk = (text: string): Task[] | undefined => {
  const answer = talk.find(([words]) => words.test(text.replace(/[。！!～~，, ]+$/, '')))?.[1];
  return answer ? [{ kind: 'say', text: answer }] : undefined;
};

/** What concerns the whole message, whatever punctuation it has. */
function readWhole(text: string): Task[] | undefined {
  const words = plain(text);
  if (RECALL.test(words)) return [{ kind: 'recall' }];
  if (WITHDRAW.test(words)) return [{ kind: 'withdraw' }];
  const [, note] = REMEMBER.exec(text) ?? [];
  if (note) return [{ kind: 'remember', text: note }];
  const [, forgotten] = FORGET.exec(text) ?? [];
  return forgotten ? [{ kind: 'forget', text: forgotten }] : undefined;
}

/** The day that was spoken of with a request. */
const dayOf = (task: Task | undefined): string | undefined => {
  if (task?.kind === 'create') return task.date;
  return task?.kind === 'change' ? (task.date ?? task.target.date) : undefined;
};

/** "约一下小美，周五下午染发" is one appointment. */
function joined(last: Task | undefined, created: TaskOf<'create'>): Task | undefined {
  if (last?.kind !== 'create' || last.date || !last.title.startsWith('约')) return undefined;
  if (!created.date || created.person) return undefined;
  const title = `${last.title.replace('一下', '')}${created.title}`;
  return { ...created, title, ...(last.person && { person: last.person }) };
}

/** The tasks after another clause, which may add to the last one; undefined when it says nothing that is known. */
function withClause(clause: string, context: Context): readonly Task[] | undefined {
  const { tasks } = context;
  const last = tasks.at(-1);
  const others = tasks.slice(0, -1);
  if (isJustNote(clause)) return tasks;
  if (last?.kind === 'create') {
    const detailed = addDetail(clause, last, context) ?? (isNoteOn(clause) && addNote(clause, last, context));
    if (detailed) return [...others, detailed];
  }
  if (last?.kind === 'findTime') {
    const draft = addDetail(clause, { kind: 'create', ...last.draft }, context);
    if (draft) return [...others, { ...last, draft }];
  }
  const asked =
    readCountDay(clause, context) ??
    readQuestion(clause, context) ??
    readCustomerChange(clause, context) ??
    readCorrection(clause, context);
  if (asked) {
    const moved = movedInstead(last, asked);
    return moved ? [...others, moved] : [...tasks, ...asked];
  }
  const record = readRecord(clause, context) ?? readMoreOf(clause, context);
  if (record) return withRecord(tasks, record);
  const [created, ...onOtherDays] = readCreation(clause, context) ?? [];
  if (created?.kind === 'create') {
    const day = created.date ? undefined : dayOf(last);
    const appointment = joined(last, created);
    if (appointment) return [...others, appointment];
    if (!day) return [...tasks, created, ...onOtherDays];
    // "明天开会，给李姐打电话" are two things of one day, "明天三点美容院，做项目" is one.
    if (created.item === 'reminder') return [...tasks, { ...created, date: day, guessed: ['startMinute'] }];
  }
  const noted = last?.kind === 'create' && addNote(clause, last, context);
  return noted ? [...others, noted] : undefined;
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
  return draft?.date ? [{ kind: 'create', ...asked, ...draft, title }] : undefined;
}

/** What the sentences of a message ask for, and what of them nothing is known of. */
function readSentences(reading: Reading): { tasks: readonly Task[]; unknown: readonly string[] } {
  const text = tidied(reading.text).replace(MISTAKEN, '改成');
  const whole = readWhole(text) ?? readAnswer(text, reading) ?? readTalk(text);
  if (whole) return { tasks: whole, unknown: [] };
  const unknown: string[] = [];
  let context: Context = { reading, tasks: [] };
  const isTime = (part: string): boolean => {
    const { rest, dates, startMinute } = readTimes(part, reading);
    return (
      (dates !== undefined || startMinute !== undefined) && titleOf(rest) === '' && !/提醒|闹钟/.test(part)
    );
  };
  for (const clause of clausesOf(text, isTime)) {
    const tasks = withClause(clause, context);
    if (!tasks) unknown.push(clause);
    const { dates, isDateSaid } = timesIn(clause, context);
    context = {
      ...context,
      tasks: tasks ?? context.tasks,
      person: findNames(clause, reading.people)[0] ?? context.person,
      dates: dates && isDateSaid ? { from: dates.from, to: dates.from } : context.dates,
      isNoting: isJustNote(clause),
    };
  }
  return { tasks: context.tasks, unknown };
}

/** Reads a message by the sentences that people use here, without any network. */
export const readByRule: ReadMessage = async (reading) => {
  const { tasks, unknown } = readSentences(reading);
  if (unknown.length === 0 && tasks.length > 0) return tasks;
  const missed = unknown.map((clause) => `“${clause}”`).join('');
  return [...tasks, { kind: 'say', text: `${missed}我没看懂。${EXAMPLES}` }];
};
