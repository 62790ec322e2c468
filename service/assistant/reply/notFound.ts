import { formatMinute } from '@/core';
import type { TargetDraft } from '../tasks';
import { timeText } from './freeTime';
import { dayName, rangeName } from './itemBlocks';
import type { ReplyPart, Situation } from './situation';
import { findTargets, noMatchText } from './targets';

const KINDS = { reminder: '提醒', alarm: '闹钟' } as const;
const MOST_NAMED = 3;

/** Says what there is instead of that which was meant: a title exists though it has no reminder, or on another day. */
export function notFound(target: TargetDraft, situation: Situation): ReplyPart {
  const { words, date, to = date, startMinute, part, item, isEach } = target;
  const kind = item ? KINDS[item] : '安排';
  if (words) {
    const [event] = item ? findTargets({ ...target, item: undefined }, situation) : [];
    if (event?.reminders.length) return { text: `“${event.title}”的提醒请在日程中修改。` };
    if (event) return { text: `“${event.title}”没有${kind}。` };
    const [other] = date ? findTargets({ words, item }, situation) : [];
    if (!date || !to || !other) return { text: noMatchText(words) };
    const when = `${dayName(other.displayDate, situation)}${other.allDay ? '' : ` ${formatMinute(other.displayStartMinute)} `}`;
    return { text: `${rangeName(date, to, situation)}没有“${words}”，最近的是${when}的“${other.title}”。` };
  }
  if (!date || !to) return { text: '是哪条日程？请告诉我标题或日期。' };
  const hours =
    startMinute !== undefined
      ? ` ${formatMinute(startMinute)} `
      : part
        ? ` ${timeText({ start: part.from, end: part.to })} `
        : '';
  const name = `${rangeName(date, to, situation)}${hours}`;
  // "所有安排" leaves the reminders.
  const reminders = isEach && !item ? findTargets({ ...target, item: 'reminder' }, situation) : [];
  if (reminders.length === 0) return { text: `${name}没有${kind}。` };
  const titles = reminders.slice(0, MOST_NAMED).map(({ title }) => `“${title}”`);
  return {
    text: `${name}只有提醒：${titles.join('')}${reminders.length > MOST_NAMED ? '等' : ''}。要取消，请说“取消${rangeName(date, to, situation)}的提醒”。`,
  };
}
