import type { Task } from '../tasks';
import type { ClauseReader, Context } from './clauseReader';
import { readSpan, SPAN } from './numbers';
import { daysOf, namedTimes, targetOf } from './targetText';
import { readTimes } from './timeText';
import { plain, titleOf } from './wording';

const MOVE =
  /^(?:把|将)?(.*?)(?:的?时间)?(?:取消)?(?:改约?到|改约在?|改成|改为|改在|挪到|移到|换到|换成|调到|调整到|调整为|推到|推迟到|延后到|延迟到|延到|延期到|顺延到|提前到|提早到|放到|延长到|延长为|缩短到|缩短为|改)(.+)$/;
const SHIFT = new RegExp(
  `^(?:把|将)?(.*?)(推迟|延后|延迟|顺延|往后推|往后挪|往后延|后推|晚|提前|提早|往前提|往前挪|早)(?:个)?(${SPAN})$`,
);
/** "推迟例会半小时" is "例会推迟半小时". */
const SHIFT_FIRST = new RegExp(`^(推迟|延后|延迟|顺延|提前|提早)(.+?)(${SPAN})$`);
const RENAME = /^(?:把|将)?(.*?)(?:改名字?|改标题|(?:的?(?:标题|名字|名称))(?:改|换))(?:叫|为|成)?(.+)$/;
const RELOCATE =
  /^(?:把|将)?(.*?)(?:的?(?:地点|地址|位置))?(?:改到|改在|换到|换在|挪到|移到|搬到|改成|换成|改为)(?:在)?(.+)$/;
const IS_PLACE = /(?:楼|室|厅|店|馆|厦|场|家|院|校|城|公司|酒店|广场|中心|咖啡|包间|街|路|区|里)\S{0,4}$/;

/** Reads "例会改名叫早会" and "培训改在二楼会议室". */
function readOtherChange(words: string, context: Context): Task[] | undefined {
  const [, renamed, title] = RENAME.exec(words) ?? [];
  if (renamed !== undefined && title)
    return [{ kind: 'change', target: targetOf(renamed, context), title: title.slice(0, 200) }];
  const [, moved = '', location = ''] = RELOCATE.exec(words) ?? [];
  const isPlace = /地点|地址|位置/.test(words) || IS_PLACE.test(location);
  const { dates, startMinute } = namedTimes(location, context);
  if (!isPlace || !location || dates || startMinute !== undefined) return undefined;
  return [
    {
      kind: 'change',
      target: targetOf(moved, context),
      location: location.replace(/(?<=..)[开见办]$/, '').slice(0, 500),
    },
  ];
}

const SOON = /(?:小时|钟头|分钟|刻钟)[之以]?后/;
const SAME_TIME = /(?:的)?(?:同一|同样|同个|原来|老)的?(?:个)?时(?:间|候)/;

export const readMove: ClauseReader = (clause, context) => {
  const words = plain(clause).replace(/了$/, '').replace(SHIFT_FIRST, '$2$1$3');
  const shift = SHIFT.exec(words);
  if (shift) {
    const [, target = '', direction = '', span = ''] = shift;
    const minutes = readSpan(span) * (/提|前|早/.test(direction) ? -1 : 1);
    return [{ kind: 'change', target: targetOf(target, context), shift: minutes }];
  }
  const other = readOtherChange(words, context);
  if (other) return other;
  const [, target = '', place = ''] = MOVE.exec(words) ?? [];
  if (!place) return undefined;
  const to = place.replace(SAME_TIME, '');
  const times = SOON.test(to) ? readTimes(to, context.reading) : namedTimes(to, context);
  const { rest, dates, isDateSaid, startMinute, isHalfOpen, duration, part, repeat } = times;
  // "改成每周五" is a change of all that are to come, another rule would be one of the item itself.
  const isOtherRule =
    repeat && (repeat.frequency !== 'weekly' || repeat.interval || repeat.weekdays?.length !== 1);
  const start = startMinute ?? part?.start;
  if (isOtherRule || titleOf(rest) !== '' || (!isDateSaid && start === undefined && duration === undefined))
    return undefined;
  return [
    {
      kind: 'change',
      target: { ...targetOf(target, context), ...(repeat && { scope: 'following' as const }) },
      ...(dates && isDateSaid && daysOf(dates)),
      ...(start !== undefined && { startMinute: start, ...(isHalfOpen && { isHalfOpen }) }),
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
