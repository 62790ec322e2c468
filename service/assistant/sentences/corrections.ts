import type { TargetDraft, Task } from '../tasks';
import type { ClauseReader, Context } from './clauseReader';
import { readSpan, SPAN } from './numbers';
import { readTimes, type TimeText } from './timeText';
import { plain, titleOf } from './wording';

const ALL = /所有|全部|都|整个|每次/;
const FOLLOWING = /以后|往后|今后|从此/;

/** What stands for anything in the schedule. */
const ANYTHING =
  /^(?:(?:刚才|刚刚|上面|最后)?(?:那|这)?(?:个|条|项)?|刚才的?|事情?|事儿|活儿?|安排|日程|行程|活动|计划|预约|提醒|东西)$/;

/** What adds nothing to whom or what it is about, as in "李姐的预约". */
const ITS_KIND = /的(?:预约|约会|约|事情|事儿|事|安排|日程|行程|活动|提醒)$/;

/** The times that a text names, whether they are over by now or not. */
const namedTimes = (text: string, { reading }: Context): TimeText =>
  readTimes(text, { today: reading.today, minute: -1 });

/** The stored item that some words mean, such as "明天的例会". */
function targetOf(text: string, context: Context): TargetDraft {
  const { rest, dates: named, isDateSaid, startMinute, part, repeat } = namedTimes(text, context);
  // "明天我请假，所有的课都取消" means those of that day.
  const spokenOf = ALL.test(text) && !FOLLOWING.test(text) ? context.dates : undefined;
  const dates = isDateSaid ? named : spokenOf;
  const words = titleOf(rest)
    .replace(/^(?:把|将|所有|全部|整个|以后|往后|今后|的|那个|这个|我)+/, '')
    .replace(/(?:都|也|就|的|时间)+$/, '')
    .replace(ITS_KIND, '')
    .replace(ANYTHING, '');
  const isDay = dates !== undefined && !repeat;
  return {
    words,
    ...(isDay && { date: dates.from }),
    ...(/提醒(?:都|也)?$/.test(text) && { item: 'reminder' as const }),
    ...(startMinute !== undefined && { startMinute }),
    ...(part && { part: { from: part.from, to: part.to } }),
    ...((repeat ?? ALL.test(text)) && (isDay ? { isEach: true } : { scope: 'series' as const })),
    ...(FOLLOWING.test(text) && { scope: 'following' as const, isEach: false }),
  };
}

/** The stored items that are named one after another: each with a day of its own, or one thing on several days. */
function targetsOf(text: string, context: Context): TargetDraft[] {
  const parts = text.split(/[和跟、及]|还有/).map((part) => targetOf(part, context));
  if (parts.length > 1 && parts.every(({ words, date }) => words && date)) return parts;
  const target = targetOf(text, context);
  const { others } = namedTimes(text, context);
  return [target, ...(target.date ? others : []).map(({ from: date }) => ({ ...target, date }))];
}

const CANCEL = '取消|删掉|删除|删了|去掉|划掉|撤掉|推掉';
const cancels = [
  new RegExp(`^(?:${CANCEL})(?:掉|了)?(.*)$`),
  new RegExp(`^(?:把|将)?(.+?)(?:给)?(?:${CANCEL})(?:掉|了)?$`),
  /^(.+?)不用?(?:开|去|见|办|做|来|上|搞)了$/,
  /^(.+?)(?:停(?:一次|掉|了)|跳过)$/,
  /^(.*?)不用?(?:开|去|见|办|做|约|上)(.+?)了$/,
];

const CUSTOMERS_STAY: Task = { kind: 'say', text: '客户不能在这里删除，请打开客户页面。' };

const isCustomer = (text: string, { reading }: Context): boolean =>
  /客户(?:资料)?[都们]*$/.test(text) || reading.people.includes(text);

/** Reads "取消明天的例会". What is meant must be among the stored items: nothing is deleted on a guess. */
const readCancel: ClauseReader = (clause, context) => {
  const words = plain(clause);
  for (const pattern of cancels) {
    const match = pattern.exec(words);
    if (match) {
      if (/删/.test(words) && isCustomer(match.slice(1).join(''), context)) return [CUSTOMERS_STAY];
      const targets = targetsOf(match.slice(1).join(''), context);
      return targets.map((target) => ({ kind: 'cancel', target }));
    }
  }
  return undefined;
};

const MOVE =
  /^(?:把|将)?(.*?)(?:的?时间)?(?:改到|改成|改为|改在|挪到|移到|换到|换成|调到|调整到|调整为|推到|推迟到|延后到|延迟到|延到|延期到|顺延到|提前到|提早到|放到|改)(.+)$/;
const SHIFT = new RegExp(
  `^(?:把|将)?(.*?)(推迟|延后|延迟|顺延|往后推|往后挪|往后延|后推|晚|提前|提早|往前提|往前挪|早)(?:个)?(${SPAN})$`,
);
const SAME_TIME = /(?:的)?(?:同一|同样|同个|原来|老)的?(?:个)?时(?:间|候)/;

const readMove: ClauseReader = (clause, context) => {
  const words = plain(clause).replace(/了$/, '');
  const shift = SHIFT.exec(words);
  if (shift) {
    const [, target = '', direction = '', span = ''] = shift;
    const minutes = readSpan(span) * (/提|前|早/.test(direction) ? -1 : 1);
    return [{ kind: 'change', target: targetOf(target, context), shift: minutes }];
  }
  const [, target = '', place = ''] = MOVE.exec(words) ?? [];
  if (!place) return undefined;
  const { rest, dates, isDateSaid, startMinute, duration, part } = namedTimes(
    place.replace(SAME_TIME, ''),
    context,
  );
  const isOnlyTime = titleOf(rest) === '';
  const start = startMinute ?? part?.start;
  if (!isOnlyTime || (!isDateSaid && start === undefined && duration === undefined)) return undefined;
  return [
    {
      kind: 'change',
      target: targetOf(target, context),
      ...(dates && isDateSaid && { date: dates.from }),
      ...(start !== undefined && { startMinute: start }),
      ...(duration !== undefined && { duration }),
    },
  ];
};

/** "明天的课取消，改到后天" moves it. Nothing when a clause names what it changes, or nothing was cancelled before it. */
export function movedInstead(last: Task | undefined, asked: readonly Task[]): Task | undefined {
  const [task] = asked;
  if (last?.kind !== 'cancel' || task?.kind !== 'change') return undefined;
  const { words, date, startMinute, part } = task.target;
  return words || date || startMinute !== undefined || part ? undefined : { ...task, target: last.target };
}

/** What somebody has said or done is no request. */
const TOLD = /说|想|问|表示|觉得|订单/;

/** Reads what is to become of something that is in the schedule or proposed already. */
export const readCorrection: ClauseReader = (clause, context) =>
  TOLD.test(clause) ? undefined : (readCancel(clause, context) ?? readMove(clause, context));
