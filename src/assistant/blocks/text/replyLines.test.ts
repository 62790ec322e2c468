import { expect, it } from 'vitest';
import { type ReplyLine, replyLines } from './replyLines';

/** A line as a person would note it down: bold between asterisks, a list item behind its marker. */
const noted = (line: ReplyLine): string => {
  const text = line.spans.map((span) => (span.bold ? `*${span.text}*` : span.text)).join('');
  return line.kind === 'item' ? `[${line.marker}] ${text}` : text;
};

it.each<[string, string[][]]>([
  ['已约好 **周二** 见面', [['已约好 *周二* 见面']]],
  ['**周二** 见面\n- **张阿姨**：电话', [['*周二* 见面', '[•] *张阿姨*：电话']]],
  ['只有一个 ** 记号', [['只有一个 ** 记号']]],
  ['1. 拜访\n2) 送样品\n* 回电\n•\u3000休息', [['[1.] 拜访', '[2)] 送样品', '[•] 回电', '[•] 休息']]],
  ['-5 度\n•没有空格', [['-5 度', '•没有空格']]],
  ['第一段\n接着写\n  \n\n第二段', [['第一段', '接着写'], ['第二段']]],
  ['粗体不**跨\n行**', [['粗体不**跨', '行**']]],
  [' \n ', []],
])('reads %j', (text, expected) => {
  expect(replyLines(text).map((group) => group.map(noted))).toEqual(expected);
});
