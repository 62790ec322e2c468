import { expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import { event, reminder } from '@/core/testItems';
import { draftPreview } from './draftPreview';
import { type EventDraft, openDraft } from './eventDraft';
import { formSubject } from './formSubject';

it.each<[string, ScheduleItem | undefined, Partial<EventDraft>, string | undefined]>([
  ['a new item', undefined, { title: ' 会 ' }, '会'],
  ['an item without a title', event(), { title: ' ' }, '未命名事件'],
  ['an all-day item', event(), { allDay: true }, undefined],
  ['a reminder that follows an event', reminder({ linkedEventId: 'event' }), {}, undefined],
])('previews %s', (_, preset, values, title) => {
  const subject = formSubject({ preset, handsOver: false }, []);
  const sources = { subject, date: '2026-01-05', events: [], categories: [], zone: 'Asia/Shanghai' };
  const draft = openDraft({ ...sources, lastEventCategoryId: null, now: 0, newId: () => '' });
  expect(draftPreview({ ...draft, ...values }, subject)?.event.title).toBe(title);
});
