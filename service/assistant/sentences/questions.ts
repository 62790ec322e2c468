import { addDays } from '@/core';
import type { RangeDraft, Task } from '../tasks';
import { type ClauseReader, personIn, timesIn } from './clauseReader';
import { draftOf } from './creations';
import { NUMBER, readNumber, readSpan, SPAN } from './numbers';
import { STAGES } from './records';
import { GAP, type TimeText } from './timeText';
import { plain, titleOf } from './wording';

const QUESTION =
  /[？?]|多久|什么|啥|哪|几点|几号|几个|多少|有没有|吗|谁|看看|看一下|查|找出|列出|列一下|是否/;

const TWO_WEEKS = 14;

/** The stretch of days and hours that a question is about; today when it names none. */
function rangeOf({ dates: first, others, part, startMinute, duration }: TimeText, today: string): RangeDraft {
  const { from, to } = first ?? { from: today, to: today };
  const days = { from, to: others.at(-1)?.to ?? to };
  if (part) return { ...days, startMinute: part.from, endMinute: part.to };
  if (startMinute === undefined) return days;
  return { ...days, startMinute, endMinute: Math.min(1440, startMinute + (duration ?? 60)) };
}

/** Whether a text consists of nothing but such words. */
const consistsOf = (words: string): ((text: string) => boolean) => {
  const pattern = new RegExp(`^(?:${words}|[${GAP}\\s？?，,。])*$`);
  return (text) => pattern.test(text);
};

const ASKING =
  '我|你|还|剩|全天|整天|几天|都|要|有|是|在|里|的|帮|看看|看一下|看下|查一下|查查|查看|查|看|说说|告诉|列一下|列出|显示|一共|总共|大概|多少|几个|几件|什么|什么样|啥|哪些|哪个|没有|没|别的|其他|一下|时候|吗|么|呢|啊|吧|了|得';
const isAboutAgenda = consistsOf(
  `${ASKING}|安排|日程表|日程|行程|计划|事情|事儿|事|活动|会议|会|提醒|待办|预约|约|忙不忙|忙|做|干|去|来|见|发|给|客户|哪里|哪儿|谁`,
);
const isAboutFreeTime = consistsOf(
  `${ASKING}|有空|空闲|空档|空当|空|闲着|闲|时间段|时间|时段|时候|几点|哪天|能|可以|安排|没事|方便|能约|约`,
);

const WHEN = /什么时候|几点|哪天|几号|星期几|周几|礼拜几|何时/;
const FREE = /有空|空闲|空档|空当|空着|有时间|闲|没安排|没事|方便|空(?=[？?吗]|$)/;

const readAgenda: ClauseReader = (clause, context) => {
  if (/提醒我|叫我/.test(clause)) return undefined;
  const times = timesIn(plain(clause), context);
  const { today } = context.reading;
  if (FREE.test(clause) && (WHEN.test(clause) || isAboutFreeTime(times.rest))) {
    return [{ kind: 'free', ...rangeOf(times, today), ...(times.duration && { minutes: times.duration }) }];
  }
  // A time alone, as in "5分钟后提醒", asks nothing.
  if (times.startMinute !== undefined && !QUESTION.test(clause)) return undefined;
  const isAsked = times.dates !== undefined || /安排|日程|行程|待办/.test(clause);
  return isAsked && isAboutAgenda(times.rest) ? [{ kind: 'agenda', ...rangeOf(times, today) }] : undefined;
};

const FIND_TIME =
  /(?:帮我)?(?:找|挑|选|安排|约|定|看看|排|抽)(?:个|一个|一下|下|点)?(?:合适的?|方便的?|空的?|有空的?)?(?:时间|空档|空)(?:段|来|去)?/;

/** Reads "明天下午找个时间见李姐". */
const readFindTime: ClauseReader = (clause, context) => {
  if (!FIND_TIME.test(clause)) return undefined;
  const times = timesIn(plain(clause), context);
  const draft = draftOf(clause.replace(FIND_TIME, GAP), context);
  const { today } = context.reading;
  const range = times.dates ? rangeOf(times, today) : { ...rangeOf(times, today), to: addDays(today, 2) };
  if (!draft) return [{ kind: 'free', ...range }];
  const { date: _, startMinute: __, guessed: ___, isAllDay: ____, duration, ...wish } = draft;
  const length = times.duration ?? (draft.isAllDay ? undefined : duration);
  return [
    { kind: 'findTime', ...range, draft: { ...wish, item: 'event', ...(length && { duration: length }) } },
  ];
};

const THIS_MONTH = /[这本]个?月/;
const QUIET = /(?:没有?|未)(?:再|怎么|有)?(?:联系|跟进|回访|拜访|走动|见面|见|来往|互动|沟通|聊|来)/;
const MONTHS = new RegExp(`(${NUMBER}|半)个?月`);

const readQuiet: ClauseReader = (clause, context) => {
  const isAhead = (timesIn(clause, context).dates?.from ?? '') > context.reading.today;
  const isAsked = QUESTION.test(clause) || (/客户$/.test(plain(clause)) && !isAhead);
  if (!QUIET.test(clause) || !isAsked || personIn(clause, context)) return undefined;
  const months = MONTHS.exec(clause)?.[1];
  const span = new RegExp(SPAN).exec(clause)?.[0];
  const asked = (): number => {
    if (months) return months === '半' ? 15 : 30 * readNumber(months);
    if (span) return readSpan(span) / 1440;
    return THIS_MONTH.test(clause) ? Number(context.reading.today.slice(8)) : TWO_WEEKS;
  };
  return [{ kind: 'quiet', days: Math.max(1, Math.round(asked())) }];
};

const CUSTOMER_INFO =
  /(?:上次|上一次|最近|最后一次|之前).*(?:联系|聊|见|跟进|拜访|说|买|情况)|(?:情况|资料|信息|电话|手机号|微信号?|记录|地址|怎么样|多久)/;

const readCustomers: ClauseReader = (clause, context) => {
  const person = personIn(clause, context);
  if (person && (CUSTOMER_INFO.test(clause) || /^(?:查|找|搜|看|打开)/.test(plain(clause)))) {
    return QUESTION.test(clause) || /^(?:查|找|搜|看|打开)/.test(plain(clause)) || clause.endsWith('情况')
      ? [{ kind: 'customers', person }]
      : undefined;
  }
  if (!/客户/.test(clause) || !QUESTION.test(clause)) return undefined;
  const stage = STAGES.find(([words]) => words.test(clause))?.[1];
  return [{ kind: 'customers', ...(stage && { stage }) }];
};

/** Reads "例会是几点". */
const readWhen: ClauseReader = (clause, context) => {
  if (!WHEN.test(clause)) return undefined;
  const { rest, dates } = timesIn(plain(clause), context);
  const words = titleOf(rest.replace(WHEN, GAP).replace(/[？?]|是(?=$|\s)|下次|下一次|在/g, GAP)).replace(
    /^[我是]|是$/g,
    '',
  );
  return words ? [{ kind: 'find', words, ...(dates && { date: dates.from }) }] : undefined;
};

const readers = [readQuiet, readFindTime, readAgenda, readCustomers, readWhen];

/** Reads a question about the schedule or the customers. */
export const readQuestion: ClauseReader = (clause, context) => {
  for (const read of readers) {
    const tasks: readonly Task[] | undefined = read(clause, context);
    if (tasks) return tasks;
  }
  return undefined;
};
