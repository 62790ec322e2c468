import { expect, it } from 'vitest';
import { event } from '@/core/testItems';
import { type DraftFields, draftPreview } from './draftPreview';

it.each<[string, Partial<DraftFields>, string | undefined]>([
  ['a new item', { id: undefined, title: ' 会 ' }, 'draft 会'],
  ['an item without a title', { title: ' ' }, 'event 未命名事件'],
  ['an all-day item', { allDay: true }, undefined],
  ['a reminder that follows an event', { linkedEventId: 'other' }, undefined],
])('previews %s', (_, values, expected) => {
  const preview = draftPreview({ ...event(), ...values });
  expect(preview && `${preview.event.id} ${preview.event.title}`).toBe(expected ?? null);
});
