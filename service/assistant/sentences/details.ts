import type { ItemDraft, TaskOf } from '../tasks';
import { type Context, timesIn } from './clauseReader';
import { ASKS, placeOf } from './creations';
import { plain, titleOf } from './wording';

const DAY = 1440;

const withNote = (task: TaskOf<'create'>, note: string): TaskOf<'create'> => ({
  ...task,
  note: task.note ? `${task.note}，${note}` : note,
});

/** What is known of something but for the whole day that it was taken to last. */
export function withoutDay({ isAllDay, duration, ...others }: ItemDraft): ItemDraft {
  return { ...others, ...(!isAllDay && duration !== undefined && { duration }) };
}

export const PLACE = /^(?:地点|地址|位置)(?:在|是|:|：)?(.+)$/;
/** Where what repeats comes to its end. */
export const UNTIL =
  /^(?:一直|持续|做|办|开|上|截止)*(?:到|至)(?:[今明]?年底|(?:下个?|这个?|本)?月底|.+(?:为止|结束))$/;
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
  if (UNTIL.test(plain(clause)) && dates && task.repeat)
    return { ...task, repeat: { ...task.repeat, until: dates.to } };
  if (leads.some((lead) => lead > 7 * DAY)) return undefined;
  const more = titleOf(rest);
  const isOnlyTime = ABOUT_TIME.test(more);
  // "提前两天提醒我买礼物" is a thing of its own, "提前半小时提醒我准备东西" belongs to the event.
  if (leads.length > 0 && (isOnlyTime || (!dates && leads.every((lead) => lead < DAY)))) {
    const reminded = { ...task, item: 'event' as const, leads: [...(task.leads ?? []), ...leads] };
    return isOnlyTime ? reminded : withNote(reminded, more);
  }
  if (!isOnlyTime) return undefined;
  if (dates && !task.date) {
    const place = placeOf(times, task.item === 'reminder', context.reading);
    return { kind: 'create', ...withoutDay(task), ...place };
  }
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
  return withNote(task, words);
}

export const isNoteOn = (clause: string): boolean => BRING.test(plain(clause));
