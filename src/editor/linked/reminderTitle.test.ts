import { expect, it } from 'vitest';
import { reminderTitle } from './reminderTitle';

it.each([
  ['follows its event', true, ' 例会 ', '例会'],
  ['follows an event without a name', true, ' ', '未命名事件'],
  ['keeps its own', false, '例会', '带电脑'],
])('a reminder %s', (_, titleFromEvent, eventTitle, shown) => {
  expect(reminderTitle({ title: '带电脑', titleFromEvent }, eventTitle)).toBe(shown);
});
