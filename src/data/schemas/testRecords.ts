import type { z } from 'zod';
import type { AssistantScheduleRecord, SyncCategory, SyncDay } from '.';

export const item: AssistantScheduleRecord = {
  id: 'item',
  title: '面谈',
  location: '',
  date: '2026-03-10',
  startMinute: 540,
  duration: 60,
  itemType: 'event',
  categoryId: null,
  allDay: false,
  repeat: { frequency: 'none' },
  reminders: [10],
};

export const category: SyncCategory = { id: 'category', name: '工作', colorId: 'sage', colorMode: 'fixed' };

export const day: SyncDay = {
  id: 'day',
  title: '生日',
  targetDate: '2026-05-01',
  count: 'to',
  note: '',
  pinned: false,
  linkedEventId: null,
  background: 'ocean',
  mediaId: null,
  blur: 0,
  overlay: 0.5,
  createdAt: '2026-03-01T08:00:00+08:00',
  revision: 1,
};

/** Where a value breaks its record, as "path" or "path: refused keys"; empty when it is valid. */
export const problems = (schema: z.ZodType, value: unknown): string[] =>
  (schema.safeParse(value).error?.issues ?? []).map((issue) =>
    issue.code === 'unrecognized_keys' ? `${issue.path.join('.')}: ${issue.keys}` : issue.path.join('.'),
  );

export const messages = (schema: z.ZodType, value: unknown): string[] =>
  (schema.safeParse(value).error?.issues ?? []).map(({ message }) => message);
