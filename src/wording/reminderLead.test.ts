import { expect, it } from 'vitest';
import { reminderLabel } from './reminderLead';

it.each([
  [undefined, '指定时间'],
  [0, '开始时'],
  [90, '提前 90 分钟'],
  [120, '提前 2 小时'],
  [2880, '提前 2 天'],
])('says an offset of %s as %s', (offset, label) => {
  expect(reminderLabel(offset)).toBe(label);
});
