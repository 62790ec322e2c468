import type { Task } from '../tasks';
import type { ClauseReader, Context } from './clauseReader';
import { findNames } from './names';
import { isOnlyTime, namedTimes, targetsOf } from './targetText';
import { plain } from './wording';

const CANCEL = '取消|删掉|删除|删了|去掉|划掉|撤掉|推掉|退掉';
const cancels = [
  new RegExp(`^(?:${CANCEL})(?:掉|了)?(.*)$`),
  new RegExp(`^(?:把|将)?(.+?)(?:给)?(?:${CANCEL})(?:掉|了)?$`),
  /^(.+?)(?:不用?(?:开|去|见|办|做|来|上|搞|练|学|约|要|用)了|不用了|我?(?:去|来|上|参加)不了了?)$/,
  /^(.+?)(?:停(?:一次|掉|了)|退了|跳过)$/,
  /^(?:把|将)?(.*(?:闹钟|提醒))(?:给)?关(?:掉|了)$/,
  /^(.*?)不用?(?:开|去|来|见|办|做|约|上|跟|和|陪)(.+?)了$/,
  /^(.*?)[去上]不了(.+?)了?$/,
];

/** "这周五不游泳", "以后不用接孩子了" */
const DENIED = /^(.+?)(?:都|就|也|我)*不(?:用|必|要|再|去)*((?!想|下[雨雪]|舒服|开心).{2,12}?)了?$/;

/** "明天取消例会" is "取消明天的例会", and "李姐取消了烫头" "取消李姐的烫头". */
const CANCEL_INSIDE = new RegExp(`^(.+?)(?:${CANCEL})(?:掉|了)*([^掉了].*)$`);

const cancelFirst = (words: string, context: Context): string => {
  const [, before = '', thing = ''] = CANCEL_INSIDE.exec(words) ?? [];
  const isDayOrPerson =
    findNames(before, context.reading.people)[0] === before || isOnlyTime(before, context);
  return before && isDayOrPerson ? `取消${before}的${thing}` : words;
};

/** "明天" and "以后" say when; the "要" of "要不" doesn't. */
function isWhen(text: string, context: Context): boolean {
  if (/^(?:以后|今后|往后)$/.test(text)) return true;
  const { isDateSaid, part } = namedTimes(text, context);
  return (isDateSaid || part !== undefined) && isOnlyTime(text.replace(/以后|今后/, ''), context);
}

const CUSTOMERS_STAY: Task = { kind: 'say', text: '客户不能在这里删除，请打开客户页面。' };

const isCustomer = (text: string, { reading }: Context): boolean =>
  /客户(?:资料)?[都们]*$/.test(text) || reading.people.includes(text);

/** Reads "取消明天的例会". What is meant must be among the stored items: nothing is deleted on a guess. */
export const readCancel: ClauseReader = (clause, context) => {
  const words = cancelFirst(plain(clause).replace(/^算了/, ''), context);
  const [, when = '', denied] = DENIED.exec(words) ?? [];
  if (denied && isWhen(when, context))
    return targetsOf(`${when}的${denied}`, context).map((target) => ({ kind: 'cancel', target }));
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

/** Whether a clause asks for a deletion, also where it can't be read what of. */
export const asksToCancel = (clause: string, context: Context): boolean =>
  new RegExp(CANCEL).test(clause) ||
  readCancel(clause, context)?.some(({ kind }) => kind === 'cancel') === true;
