import { formatMinute } from '@/core';
import { formatDay } from '@/i18n';
import type { Reading } from '../runs/reader';
import type { Task } from '../tasks';
import { readTimes } from './timeText';
import { plain, titleOf } from './wording';

const REMEMBER = /^(?:(?:请|帮我|你)*(?:记住|牢记|要记得我|记得我)[:：，, ]?)(.+)$/s;
const FORGET = /^(?:请|帮我|你)*(?:忘记|忘掉|忘了|不用记|别记)(?:了|住)?[:：，, ]?(.+)$/s;
const RECALL =
  /^你?(?:[都还]|还都)?(?:记住了?|记得)(?:我)?(?:的)?(?:些)?(?:什么|哪些|啥)|记忆(?:里|中)?(?:有|都有)/;
const WITHDRAW =
  /^(?:撤回|撤销|算了|不用了|都?不要了|取消)(?:吧|了)?$|^(?:算了.?)?[不别](?:取消|改|删|推迟|去|要|做|约)了$|^(?:撤回|撤销|取消|不要)(?:刚才|刚刚|上面|这些|那些|全部|所有|以上)?(?:的|那些|这些)?(?:改动|提议|建议|内容|安排)?(?:都|全)?(?:吧|了)?$/;

const MISTAKEN =
  /^(?:(?:不对|错了|说错了|搞错了)[，,。 ]*(?:我[说指]的是|应该是|应该|是)?|不是[^，,。]{1,12}[，,。 ]*(?:而|应该)?是|我[说指]的是|应该是)/;
const RATHER = /^(?:还是|那就|是)(.+)$/;

/** "不对，是后天" and "还是四点吧" correct what was proposed last. */
export function asCorrection(text: string, reading: Reading): string {
  const [, time = ''] = RATHER.exec(text) ?? [];
  const { rest, isDateSaid, startMinute } = readTimes(time, reading);
  const isTime = titleOf(rest) === '' && (isDateSaid || startMinute !== undefined);
  return time && isTime && reading.earlier.length > 0 ? `改成${time}` : text.replace(MISTAKEN, '改成');
}

export const EXAMPLES =
  '可以这样说：“明天下午3点见李姐”“把明天的例会改到后天”“这周有什么安排”“哪些客户超过两周没联系了”。';

const talk: readonly [RegExp, string][] = [
  [/^(?:你好|您好|嗨|哈喽|在吗|在不在|早上好|早|晚上好|hi|hello)$/i, `你好。${EXAMPLES}`],
  [/^(?:谢谢|多谢|感谢|辛苦|[了啦你您哈呀]|帮忙)+$/, '不客气。'],
  [/^(?:再见|拜拜|晚安|下次见|明天见)$/, '再见。'],
  [/^(?:好的?)?[，,]?(?:帮我)?(?:保存|确认|确定|提交)(?:吧|一下)?$/, '请点“核对并保存”，核对后再保存。'],
  [/^(?:好|好的|嗯|行|可以|收到|知道了|ok)$/i, '好的。'],
  [/(?:会|能|可以)(?:帮我)?(?:做|干)(?:些|点)?(?:什么|啥)|怎么用|^帮助$/, EXAMPLES],
];

const WHICH_DAY = /^(.+?)是?(?:几号|几月几号|星期几|周几|礼拜几|什么日子)$/;

/** Answers "下周五是几号" and "现在几点". */
function tellDate(text: string, reading: Reading): string | undefined {
  if (/^(?:现在|这会儿?)(?:是)?(?:几点|什么时间)/.test(text))
    return `现在是 ${formatMinute(reading.minute)}。`;
  const [, asked = ''] = WHICH_DAY.exec(text) ?? [];
  const { rest, dates } = readTimes(asked, reading);
  if (!dates || dates.from !== dates.to || titleOf(rest)) return undefined;
  return `${asked}是${formatDay(dates.from, { month: 'long', day: 'numeric', weekday: 'short' })}。`;
}

export function readTalk(text: string, reading: Reading): Task[] | undefined {
  const words = text.replace(/[。！!～~，, ？?啊呀了]+$/, '');
  const answer = talk.find(([said]) => said.test(words))?.[1] ?? tellDate(words, reading);
  return answer ? [{ kind: 'say', text: answer }] : undefined;
}

/** What concerns the whole message, whatever punctuation it has. */
export function readWhole(text: string): Task[] | undefined {
  const words = plain(text);
  if (RECALL.test(words)) return [{ kind: 'recall' }];
  if (WITHDRAW.test(words)) return [{ kind: 'withdraw' }];
  const [, note] = REMEMBER.exec(text) ?? [];
  if (note) return [{ kind: 'remember', text: note }];
  const [, forgotten] = FORGET.exec(text) ?? [];
  return forgotten ? [{ kind: 'forget', text: forgotten }] : undefined;
}
