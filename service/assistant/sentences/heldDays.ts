import { NUMBER, readNumber } from './numbers';

const WEEK = '(?:周|星期|礼拜)';
const NEAR = '今天|今晚|明天|明早|明晚|大?后天';

interface Stretch {
  /** What names the weeks or months whose days follow, as "下" does in "下周一". */
  name: string;
  day: string;
  /** Behind these a day is no day of its own. */
  notAfter: string;
  /** Where another day is named, nothing is held any longer. */
  other: string;
}

const weeks: Stretch = {
  name: `下+个?(?=${WEEK})`,
  day: `${WEEK}(?:[一二三四五六日天](?![次趟声])|末)`,
  notAfter: '[一二两三四五六七八九十几半每\\d上下这本]个?|[小老阿]',
  other: `[这本上]个?${WEEK}|${NEAR}|${NUMBER}[月日号]`,
};
const months: Stretch = {
  name: '下+个?月|(?:明年)?(?:1[0-2]|[1-9]|十[一二]?|[一二三四五六七八九])月份?',
  day: `${NUMBER}[日号](?![楼线门院铺柜厅桌房仓库码店])`,
  notAfter: '[\\d零一二两三四五六七八九十月日号第]',
  other: `[这本上]个?月|${NEAR}|${WEEK}`,
};

/** "周一到周五" and "周三和周四" are read as one, but "改到周五" names a day of its own. */
const JOINT = '(?<![改挪换移调延期迟])[到至]|[、和跟及~–—-]';

const orderOf = (day: string): number =>
  /^[周星礼]/.test(day) ? '一二三四五六日天'.indexOf(day.slice(-1)) : readNumber(day.slice(0, -1));

function withHeld(text: string, { name, day, notAfter, other }: Stretch, isAnnounced: boolean): string {
  // Without a heading the next sentence is about something else.
  const end = isAnnounced ? '' : '|[。；;！\\n]';
  const named = `每个?(?:${WEEK}|月)|(${name})(?=(${day})|(?<=^我?(?:${name})))|(?<!${notAfter}|${JOINT})(${day})|${other}${end}`;
  let held = '';
  let first = -1;
  return text.replace(
    new RegExp(named, 'g'),
    (words: string, next?: string, firstDay?: string, one?: string) => {
      // After "下周五" an earlier day may be one of this week.
      if (one) return isAnnounced || orderOf(one) > first ? held + one : one;
      if (!words.startsWith('每')) held = next ?? '';
      first = firstDay ? orderOf(firstDay) : -1;
      return words;
    },
  );
}

const BEGIN = '(^|[，,。；;！\\n])(?:请|帮我|给我|安排|计划|记|一下|我|\\u2060)*';
const ABOUT =
  '(?:的(?:课程?|工作|任务|活儿?)(?=[：:])|(?:我的?|的|要做的|安排|计划|日程|行程|事情?|有|这些|几[件个]|如下|是|一下|帮我|记|(?:比较|很|挺|有点)[多忙])*)';
const PAUSE = '[：:，,、。\\s]*(?:1[.、]\\s*)?';
const HOUR = `(?:[上中下]午|早上|晚上|傍晚|${NUMBER}点|\\d{1,2}:\\d)`;

/** What only says when all that follows takes place, as "下周的安排：" does; what is left of it belongs to the first day. */
const headings = [
  `${BEGIN}(下+个?|[这本]个?)${WEEK}${ABOUT}${PAUSE}(?=${weeks.day})`,
  `${BEGIN}()[这本]?个?${WEEK}末${ABOUT}${PAUSE}(?=${weeks.day})`,
  `${BEGIN}()[这本]个?月${ABOUT}[：:，,]\\s*(?=${months.day})`,
  `${BEGIN}(${months.name})(?!${months.day})${ABOUT}${PAUSE}(?=${months.day})`,
  `${BEGIN}(${NEAR})(?!${HOUR})${ABOUT}${PAUSE}(?=${HOUR})`,
].map((heading) => new RegExp(heading, 'g'));

/** "下周：周一开会，周五健身" are both next week: what is named once holds until another day is. */
export function withHeldDays(text: string): string {
  const begun = headings.reduce((words, heading) => words.replace(heading, '$1$2'), text);
  return [weeks, months].reduce((words, stretch) => withHeld(words, stretch, begun !== text), begun);
}
