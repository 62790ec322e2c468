import { type ClauseReader, timesIn } from './clauseReader';
import { plain, titleOf } from './wording';

const HOW_LONG = /^(?:距离|离|距)?(.+?)(?:还有|还剩|过了|已经)(?:多少|几)天(?!有空|没)/;
const CANCEL = /取消|删掉|删除|去掉|不要了/g;
const WORD = /(?:添加|新建|新增|创建|加|建|设)?(?:一个|个|这个|那个)?的?倒数日[:：]?/;

/** Reads "加个倒数日：女儿高考6月7号" and "离女儿高考还有几天". */
export const readCountDay: ClauseReader = (clause, context) => {
  const words = plain(clause);
  const [, asked] = HOW_LONG.exec(words) ?? [];
  if (asked) return [{ kind: 'days', words: titleOf(asked) || asked }];
  if (!WORD.test(words)) return undefined;
  const { rest, dates } = timesIn(words.replace(WORD, ''), context);
  const title = titleOf(rest.replace(/^把|每年/, '').replace(CANCEL, ''));
  if (!title) return undefined;
  if (CANCEL.test(words)) return [{ kind: 'days', words: title, isCancelled: true }];
  if (!dates) return undefined;
  const isYearly = /生日|纪念|每年/.test(words);
  return [{ kind: 'countDay', title, date: dates.from, ...(isYearly && { repeat: 'yearly' }) }];
};
