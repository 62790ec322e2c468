import { addDays, dayDifference } from '@/core';
import type { ItemDraft, TaskOf } from '../tasks';
import { type ClauseReader, type Context, personIn, timesIn } from './clauseReader';
import { findTime } from './clockTimes';
import { withName } from './names';
import { readSpan, SPAN } from './numbers';
import { GAP, type TimeText } from './timeText';
import { plain, titleOf } from './wording';

const DAY = 1440;
const NINE = 9 * 60;

/** Words that ask to be reminded. */
const REMINDED = /提醒|记得|别忘|不要忘|闹钟|叫我|通知我/;

/** What takes a moment: people want to be reminded of it, not to keep time free for it. */
const SHORT =
  /打(?:个|一个)?(?:电话|视频|语音)|回(?:个)?电话|回电|致电|联系|回访|跟进|发(?:个|条)?(?:微信|消息|信息|短信|资料|照片|视频|红包)|回(?:复|信息|消息)|问(?:问|一下|候)|告诉|催|转账|打款|付款|交(?:房租|租金|水电|电费|水费|物业|税|社保|保险)|缴费|还款|还钱|续费|下单|订货|吃药/;

const ALARM = /闹钟|响铃|叫醒|叫我起床/;

/** Something that is due by then. */
const DUE = new RegExp(`${GAP}[之以]?前`);

/** Days that are reckoned from others, or by the moon: nobody is helped by a near miss. */
const UNKNOWN_DAY =
  /[前后][一二两三几\d]*个?(?:天|周|星期|礼拜|月|晚)|除夕|春节|元宵|清明|端午|七夕|中秋|重阳|初[一二三四五六七八九十]|农历|\d+月\d*|\d+[日号](?![楼线店门院铺柜厅桌房仓库码])|(?:\d{2}|二十[一-九])点/;

/** "明天不用去店里了" asks for nothing new. */
const NOTHING_NEW =
  /^(?:不(?:用|要|去|来|能|开|上|想|行|做|需)|没|别|无需|改(?:一下|到|成|为|$)|取消|推迟|延后|删)/;

/** What is to be done some days before the day spoken of, as in "提前一天挂牌子". */
const AHEAD = new RegExp(`提前(${SPAN})`);

const BARE_CONTACT = /^(再)?(联系|回访|跟进|拜访|问)(一[下次])?$/;
const BARE_MESSAGE = /^再?(?:打|回|发|通)(?:个|一个|条|一条)?(?:电话|视频|语音|微信|消息|信息|短信)$/;

/** "见了赵姐，过两天再联系" means her. */
function withWhom(title: string, person: string | undefined): string | undefined {
  if (!person) return undefined;
  if (BARE_MESSAGE.test(title)) return `给${person}${title}`;
  return BARE_CONTACT.test(title) ? title.replace(BARE_CONTACT, `$1$2${person}$3`) : undefined;
}

/** The days and the time at which something is put, and what of them was not said. */
function placeOf(times: TimeText, isReminder: boolean): Partial<ItemDraft> {
  const { dates, startMinute, part, duration = 0, isFromTo } = times;
  const start = startMinute ?? part?.start ?? (isReminder ? NINE : undefined);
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

function daysBefore(times: TimeText, span: string, context: Context): TimeText {
  const { from } = times.dates ?? context.dates ?? {};
  const days = span ? Math.floor(readSpan(span) / DAY) : 0;
  if (!from || days === 0) return times;
  const date = addDays(from, -days);
  return { ...times, dates: { from: date, to: date } };
}

/** What a clause wants in the schedule, as far as it says. */
export function draftOf(clause: string, context: Context): ItemDraft | undefined {
  const times = timesIn(clause, context);
  const { duration, leads, repeat, startMinute, part } = times;
  const [ahead, span = ''] = AHEAD.exec(times.rest) ?? [];
  const rest = ahead ? times.rest.replace(ahead, GAP) : times.rest;
  // With a second time for the same thing something was not understood.
  if (findTime(rest)) return undefined;
  const named = personIn(clause, context);
  const isAsked = REMINDED.test(clause);
  const unnamed = ALARM.test(clause) ? '闹钟' : '提醒';
  const said = titleOf(withName(rest, named)) || (isAsked ? unnamed : '');
  if (!said || NOTHING_NEW.test(said)) return undefined;
  const contacted = named ? undefined : withWhom(said, context.person ?? context.reading.about);
  const title = contacted ?? said;
  const person = named ?? (contacted && (context.person ?? context.reading.about));
  const isErrand = startMinute === undefined && !part && title.startsWith('给');
  const isBrief = isAsked || isErrand || SHORT.test(title) || DUE.test(rest);
  const isReminder = isBrief && leads.length === 0 && duration === undefined;
  const known = UNKNOWN_DAY.test(rest) ? { ...times, dates: undefined } : daysBefore(times, span, context);
  return {
    item: isReminder ? 'reminder' : 'event',
    title,
    ...placeOf(known, isReminder),
    ...(leads.length > 0 && { leads }),
    ...(repeat && { repeat }),
    ...(ALARM.test(clause) && { isAlarm: true }),
    ...(person && { person }),
  };
}

const ERRAND = /^(?:给|告诉|找|约|联系|通知|去|带|买|交|陪|送|见|开|做|参加|安排|打|发|回|拜访|接|取|寄|到)/;
const ASKS = /[？?]|[吗呢]$|怎么|为什么|什么|多少|哪|谁|^[不没]/;

/** Reads a request for an event or a reminder, such as "下周一下午3点给李阿姨送样品". */
export const readCreation: ClauseReader = (clause, context) => {
  const words = plain(clause);
  const draft = ASKS.test(words) ? undefined : draftOf(clause, context);
  const isAsked = [REMINDED, UNKNOWN_DAY].some((asked) => asked.test(clause)) || ERRAND.test(words);
  if (!draft || !(draft.date || isAsked)) return undefined;
  const dates = draft.date ? timesIn(clause, context).others : [];
  return [draft, ...dates.map(({ from: date }) => ({ ...draft, date }))].map((each) => ({
    kind: 'create',
    ...each,
  }));
};

const PLACE = /^(?:地点|地址|位置)(?:在|是|:|：)?(.+)$/;
const AGAIN = /^(?:都|也|要|会|有|上|是|这样|一样|重复|如此)*$/;
const ABOUT_TIME = /^(?:生日|时间|日期|时长|开|要|是|在|就)*$/;

/** Reads what a clause adds to the request before it, such as "提前半小时提醒" or "大概两个小时". */
export function addDetail(
  clause: string,
  task: TaskOf<'create'>,
  context: Context,
): TaskOf<'create'> | undefined {
  const [, location] = PLACE.exec(plain(clause)) ?? [];
  if (location) return { ...task, location: location.slice(0, 500) };
  const times = timesIn(clause, { ...context, dates: undefined });
  const { rest, leads, duration, dates, startMinute, repeat } = times;
  if (repeat && task.date && startMinute === undefined && AGAIN.test(titleOf(rest)))
    return { ...task, repeat };
  if (!ABOUT_TIME.test(titleOf(rest))) return undefined;
  if (leads.length > 0) return { ...task, item: 'event', leads: [...(task.leads ?? []), ...leads] };
  if (dates && !task.date) return { ...task, ...placeOf(times, task.item === 'reminder') };
  if (duration === undefined || startMinute !== undefined || dates) return undefined;
  return task.isAllDay && duration % DAY > 0 ? undefined : { ...task, item: 'event', duration };
}

const BRING = /^(?:记得|别忘了?|要|得|顺便)*(?:带|拿|准备|穿|先|叫上|订)/;

/** Takes a clause without a time of its own as a note on the request before it. */
export function addNote(
  clause: string,
  task: TaskOf<'create'>,
  context: Context,
): TaskOf<'create'> | undefined {
  const { dates, repeat, startMinute } = timesIn(clause, { ...context, dates: undefined });
  const words = plain(clause).slice(0, 500);
  if (dates || repeat || startMinute !== undefined || !words || ASKS.test(words)) return undefined;
  return { ...task, note: task.note ? `${task.note}，${words}` : words };
}

export const isNoteOn = (clause: string): boolean => BRING.test(plain(clause));
