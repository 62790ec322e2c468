import { addDays, dayDifference } from '@/core';
import type { ItemDraft, TaskOf } from '../tasks';
import { type ClauseReader, type Context, personIn, timesIn } from './clauseReader';
import { findTime } from './clockTimes';
import { DAY_OF_MONTH } from './dates';
import { GAP } from './gaps';
import { withName, withoutWish } from './names';
import { NUMBER, readSpan, SPAN } from './numbers';
import type { Clock, TimeText } from './timeText';
import { plain, titleOf } from './wording';

const HOUR = 60;
const DAY = 24 * HOUR;
const WEEK = 7 * DAY;
const NINE = 9 * HOUR;
const EVENING = 18 * HOUR;

/** Words that ask to be reminded. */
const REMINDED = /提醒|记得|别忘|不要忘|闹钟|叫我|叫醒|通知我/;

/** What takes a moment: people want to be reminded of it, not to keep time free for it. */
const SHORT =
  /打(?:个|一个)?(?:电话|视频|语音)|回(?:个)?电话|回电|致电|联系|回访|跟进|发(?:个|条)?(?:微信|消息|信息|短信|资料|照片|视频|红包)|回(?:复|信息|消息)|问(?:问|一下|候)|告诉|催|转账|打款|付款|交(?:房租|租金|水电|电费|水费|物业|税|社保|保险)|缴费|还款|还钱|续费|下单|订货|吃药/;

const ALARM = /闹钟|响铃|叫醒|叫我起床/;

/** Something that is due by then. */
const DUE = new RegExp(`${GAP}[之以]?前`);

/** Days that are reckoned from others, or by the moon: nobody is helped by a near miss. */
const UNKNOWN_DAY = new RegExp(
  `[前后][一二两三几\\d]*个?(?:天|周|星期|礼拜|月|晚)|除夕|春节|过年|元宵|清明|端午|七夕|中秋|重阳|初[一二三四五六七八九十]|农历|\\d+月(?!份?的)|\\d+${DAY_OF_MONTH}|(?:\\d{2}|二十[一-九])点`,
);

/** "明天不用去店里了" asks for nothing new. */
const NOTHING_NEW =
  /^(?:[好真]?[忙累困烦冷热]$|重复$|[到至]$|不(?:用|要|去|来|能|开|上|想|行|做|需)|没|别|无需|改(?:一下|到|成|为|$)|取消|推迟|延后|删)/;

/** What is to become of something else, in words that were not understood. */
const CHANGES = /改[成到为在期]|对调|延期|推迟|延后|取消|^除了/;

/** What comes again by a rule that was not understood. */
const OTHER_RULE = new RegExp(`每(?:${NUMBER}|半)?个?(?:小时|钟头|分钟|月|季|年|周|星期|礼拜|天)`);

/** What is to be done some days before the day spoken of, as in "提前一天挂牌子". */
const AHEAD = new RegExp(`提前(${SPAN})`);

const BARE_CONTACT = /^(再)?(联系|回访|跟进|拜访|问)(一[下次])?$/;
const BARE_CALL = /^再?打(?:一[次下])?$/;
const BARE_MESSAGE = /^再?(?:打|回|发|通)(?:个|一个|条|一条)?(?:电话|视频|语音|微信|消息|信息|短信)$/;

/** "见了赵姐，过两天再联系" means her, as "见了赵姐，明天来做脸" does. */
function withWhom(title: string, person: string | undefined): string | undefined {
  if (!person) return undefined;
  if (title.startsWith('来')) return `${person}${title}`;
  if (BARE_CALL.test(title)) return `给${person}打电话`;
  if (BARE_MESSAGE.test(title)) return `给${person}${title}`;
  const [, again = '', contact, once = ''] = BARE_CONTACT.exec(title) ?? [];
  return contact && `${again}${contact}${person}${once}`;
}

const nextHour = (minute: number): number => Math.min(DAY - 1, Math.ceil((minute + 1) / HOUR) * HOUR);

/** A reminder without a time of its own, on a day that was spoken of before it. */
export const remindedOn = (
  date: string,
  task: TaskOf<'create'>,
  { today, minute }: Clock,
): TaskOf<'create'> => ({
  ...task,
  date,
  startMinute: date === today && NINE <= minute ? nextHour(minute) : NINE,
  guessed: ['startMinute'],
});

/** When something begins whose time is left open: never in the hours of today that are over. */
function usualStart({ dates, part, repeat }: TimeText, isReminder: boolean, { today, minute }: Clock) {
  const start = part?.start ?? (isReminder ? NINE : undefined);
  const isOver = start !== undefined && start <= minute && dates?.from === today && !repeat;
  // What is put into a part that is over has happened already, but nobody is reminded of that.
  if (!isOver || (part && part.to <= minute && part.from < EVENING && !isReminder)) return start;
  return nextHour(minute);
}

/** The days and the time at which something is put, and what of them was not said. */
export function placeOf(times: TimeText, isReminder: boolean, clock: Clock): Partial<ItemDraft> {
  const { dates, startMinute, duration = 0, isFromTo } = times;
  const start = startMinute ?? usualStart(times, isReminder, clock);
  // "下周" is not seven days long: one day of it is meant.
  const isOneOf = dates !== undefined && dates.from !== dates.to && !isFromTo;
  const guessed = new Set([
    ...times.guessed,
    ...(isOneOf ? ['date' as const] : []),
    ...(start !== undefined && startMinute === undefined ? ['startMinute' as const] : []),
  ]);
  const days = dates && isFromTo ? dayDifference(dates.from, dates.to) + 1 : 1;
  return {
    ...(dates && { date: dates.from }),
    ...(start === undefined
      ? { isAllDay: true, duration: Math.max(days, Math.ceil(duration / DAY)) * DAY }
      : { startMinute: start, ...(duration > 0 && { duration }) }),
    ...(dates && guessed.size > 0 && { guessed: [...guessed] }),
  };
}

/** The times for what is to be done some days before the day spoken of. */
function daysBefore(times: TimeText, minutes: number, context: Context): TimeText {
  const { from } = times.dates ?? context.dates ?? {};
  const days = Math.floor(minutes / DAY);
  if (!from || days === 0) return times;
  const date = addDays(from, -days);
  return { ...times, dates: { from: date, to: date } };
}

/** The name that a clause gives to what it wants, and whom that is about. */
function nameOf(
  rest: string,
  clause: string,
  context: Context,
): Pick<ItemDraft, 'title' | 'person'> | undefined {
  const named = personIn(clause, context);
  const said = withoutWish(titleOf(withName(rest, named)), named);
  if (NOTHING_NEW.test(said) || CHANGES.test(said) || OTHER_RULE.test(said)) return undefined;
  const spokenOf = named ?? context.person ?? context.reading.about;
  const contacted = named ? undefined : withWhom(said, spokenOf);
  const title = contacted ?? said;
  return { title, person: named ?? (contacted && spokenOf) };
}

const titleBefore = ({ tasks }: Context): string | undefined => {
  const last = tasks.at(-1);
  return last?.kind === 'create' ? last.title : undefined;
};

/** What a clause wants in the schedule, as far as it says. */
export function draftOf(clause: string, context: Context): ItemDraft | undefined {
  const times = timesIn(clause, context);
  const { duration, startMinute, part } = times;
  const [ahead, span = ''] = AHEAD.exec(times.rest) ?? [];
  const rest = ahead ? times.rest.replace(ahead, GAP) : times.rest;
  const name = nameOf(rest, clause, context);
  const isAsked = REMINDED.test(clause);
  const isAlarm = ALARM.test(clause);
  // With a second time for the same thing something was not understood.
  if (!name || !(name.title || isAsked) || findTime(rest)) return undefined;
  const { title = '', person } = name;
  // "张阿姨下周二生日，提前两天提醒我买礼物" is to be done two days before.
  const [lead = 0] = times.leads;
  const isApart = !times.dates && context.dates !== undefined && title !== '';
  const isDaysBefore = (lead >= DAY && isApart) || (lead > WEEK && Boolean(times.dates ?? context.dates));
  // An event's own reminders come within a week before it.
  if (lead > WEEK && !isDaysBefore) return undefined;
  const leads = isDaysBefore ? [] : times.leads;
  const isErrand = startMinute === undefined && !part && title.startsWith('给');
  const isBrief = isAsked || isErrand || SHORT.test(title) || DUE.test(rest);
  const isReminder = isBrief && leads.length === 0 && duration === undefined;
  // "周一到周三下午两点培训" is three times two o'clock, "周一到周三去广州" one journey.
  const isEachDay = times.isFromTo && (isReminder || startMinute !== undefined || part !== undefined);
  const repeat = isEachDay ? { frequency: 'daily' as const, until: times.dates?.to } : times.repeat;
  const minutes = isDaysBefore ? lead : span ? readSpan(span) : 0;
  const known = UNKNOWN_DAY.test(rest) ? { ...times, dates: undefined } : daysBefore(times, minutes, context);
  return {
    item: isReminder ? 'reminder' : 'event',
    title: title || (isDaysBefore && titleBefore(context)) || (isAlarm ? '闹钟' : '提醒'),
    ...placeOf(known, isReminder, context.reading),
    ...(leads.length > 0 && { leads }),
    ...(repeat && { repeat }),
    ...(isAlarm && { isAlarm }),
    ...(person && { person }),
  };
}

const ERRAND = /^(?:给|告诉|找|约|联系|通知|去|带|买|交|陪|送|见|开|做|参加|安排|打|发|回|拜访|接|取|寄|到)/;
export const ASKS = /[？?]|[吗呢]$|怎么|为什么|什么|多少|几[号点次]|了几|哪|谁|(.)不\1|^[不没]/;

/** Reads a request for an event or a reminder, such as "下周一下午3点给李阿姨送样品". */
export const readCreation: ClauseReader = (clause, context) => {
  const words = plain(clause);
  const isQuestion = ASKS.test(words) && !/^(?!为什么|怎么).*(?:提醒我|记得|别忘)/.test(words);
  const draft = isQuestion ? undefined : draftOf(clause, context);
  const isAsked = [REMINDED, UNKNOWN_DAY].some((asked) => asked.test(clause)) || ERRAND.test(words);
  if (!draft || !(draft.date || isAsked)) return undefined;
  const dates = draft.date ? timesIn(clause, context).others : [];
  return [draft, ...dates.map(({ from: date }) => ({ ...draft, date }))].map((each) => ({
    kind: 'create',
    ...each,
  }));
};
