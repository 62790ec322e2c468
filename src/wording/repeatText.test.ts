import { expect, it } from 'vitest';
import type { RepeatRule } from '@/core';
import { type ItemKind, repeatText } from './repeatText';

const ruleAt = (startMinute: number, duration: number): RepeatRule => ({
  frequency: 'daily',
  patterns: [
    {
      id: 'p',
      recurrence: { frequency: 'daily', interval: 1 },
      times: [{ id: 't', startMinute, duration }],
    },
  ],
});

it.each<[string, RepeatRule, ItemKind]>([
  ['每天 · 全天', ruleAt(0, 1440), { allDay: true, itemType: 'event' }],
  ['每天 · 09:00', ruleAt(540, 1), { allDay: false, itemType: 'reminder' }],
  ['每天 · 09:00–10:00', ruleAt(540, 60), { allDay: false, itemType: 'event' }],
])('says %s with the times that the item has', (text, rule, kind) => {
  expect(repeatText(rule, '2026-03-09', kind)).toBe(text);
});
