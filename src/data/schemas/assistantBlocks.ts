import * as z from 'zod';
import { b2MemoryEntrySchema } from './assistantMemory';
import { B2_CHANGE_KINDS, b2CustomerSnapshotSchema, b2FollowUpSchema } from './assistantProposals';
import { CUSTOMER_NAME_MAX, customerStageSchema } from './customers';
import { minuteOfDay, text, whole } from './fields';
import { assistantScheduleRecordSchema } from './scheduleRecord';
import { syncCategorySchema, syncDaySchema, syncIdSchema } from './syncProtocol';

const count = z.int().min(0);
const paletteColor = syncCategorySchema.shape.colorId;
const occurrenceKey = text(0, 160);
const changeState = z.enum(['saved', 'withdrawn']);

export const b2ReferenceSchema = z.strictObject({
  kind: z.enum(['event', 'reminder', 'day']),
  id: syncIdSchema,
  occurrenceKey: occurrenceKey.optional(),
});

export const b2MinuteRangeSchema = z.strictObject({ start: z.int(), end: z.int() });
export type B2MinuteRange = z.infer<typeof b2MinuteRangeSchema>;

/** Where a card stands in the day that it is shown on. */
export const b2DisplayTimeSchema = z.strictObject({
  date: z.string(),
  startInstant: z.number().optional(),
  startMinute: z.int(),
  duration: z.int(),
  timeZone: z.string(),
  /** Whether it began on an earlier day. */
  continued: z.boolean(),
});
export type B2DisplayTime = z.infer<typeof b2DisplayTimeSchema>;

export const b2SlotSchema = z.strictObject({
  date: z.string(),
  start: z.int(),
  end: z.int(),
  timeZone: z.string(),
});
export type B2Slot = z.infer<typeof b2SlotSchema>;

export const b2SeriesProgressSchema = z.strictObject({
  past: count,
  left: count.optional(),
  changes: z
    .array(
      z.strictObject({
        date: z.string(),
        kind: z.enum(['removed', 'moved', 'changed']),
        to: b2SlotSchema.optional(),
      }),
    )
    .max(400),
});
export type B2SeriesProgress = z.infer<typeof b2SeriesProgressSchema>;

const minuteRanges = z.array(b2MinuteRangeSchema).max(96);

export const b2CardSchema = z.discriminatedUnion('kind', [
  z.strictObject({
    kind: z.literal('event'),
    reference: b2ReferenceSchema,
    value: assistantScheduleRecordSchema,
    linkedReminders: z.array(assistantScheduleRecordSchema).max(100),
    display: b2DisplayTimeSchema.optional(),
    /** The event that a reminder belongs to. */
    parent: z
      .strictObject({
        value: assistantScheduleRecordSchema,
        category: syncCategorySchema.nullable(),
        actualDate: z.string(),
        occurrenceKey: z.string().optional(),
        display: b2DisplayTimeSchema.optional(),
      })
      .optional(),
    category: syncCategorySchema.nullable(),
    actualDate: z.string(),
    occurrenceKey: z.string(),
    series: b2SeriesProgressSchema.optional(),
  }),
  z.strictObject({
    kind: z.literal('day'),
    reference: b2ReferenceSchema,
    value: syncDaySchema,
    days: count,
    label: text(0, 100),
  }),
  z.strictObject({
    kind: z.literal('availability'),
    date: z.string(),
    timeZone: z.string(),
    start: z.int(),
    end: z.int(),
    minutes: z.int(),
    windows: minuteRanges,
    busy: minuteRanges,
    gap: whole(0, 240).optional(),
  }),
]);
export type B2Card = z.infer<typeof b2CardSchema>;

export const b2CustomerCardSchema = z.strictObject({
  id: syncIdSchema,
  name: text(0, CUSTOMER_NAME_MAX),
  stage: customerStageSchema,
  region: text(0, 60),
  lastContactAt: z.string().nullable(),
  latestNote: text(0, 200),
});
export type B2CustomerCard = z.infer<typeof b2CustomerCardSchema>;

export const b2ConflictSchema = z.strictObject({
  title: text(0, 200),
  card: b2CardSchema.optional(),
  date: z.string(),
  start: z.int(),
  end: z.int(),
});
export type B2Conflict = z.infer<typeof b2ConflictSchema>;

const conflicts = z.array(b2ConflictSchema);

export const b2ChoiceOptionSchema = z.strictObject({
  id: text(1, 40),
  label: text(1, 160),
  detail: text(0, 200).optional(),
  card: b2CardSchema.optional(),
  slot: b2SlotSchema.optional(),
  conflicts: conflicts.default([]),
});
export type B2ChoiceOption = z.infer<typeof b2ChoiceOptionSchema>;

/** A proposed change as the agenda shows it. */
export const b2AgendaPendingSchema = z.strictObject({
  id: syncIdSchema,
  action: z.enum(['create', 'move', 'delete']),
  card: b2CardSchema.optional(),
  target: z.strictObject({ itemId: syncIdSchema, occurrenceKey: occurrenceKey.optional() }).optional(),
  from: b2SlotSchema.optional(),
  state: changeState.optional(),
});
export type B2AgendaPending = z.infer<typeof b2AgendaPendingSchema>;

export const b2ChangeRowSchema = z.strictObject({
  id: syncIdSchema,
  kind: z.enum(B2_CHANGE_KINDS),
  action: z.enum(['create', 'update', 'delete']),
  event: assistantScheduleRecordSchema.optional(),
  day: syncDaySchema.optional(),
  customer: b2CustomerSnapshotSchema.optional(),
  followUp: b2FollowUpSchema.optional(),
  customerName: text(0, CUSTOMER_NAME_MAX).optional(),
  blocked: z.boolean(),
  linkedReminders: count,
  linkedAlarms: count.optional(),
  conflicts: conflicts.default([]),
  state: changeState.optional(),
});
export type B2ChangeRow = z.infer<typeof b2ChangeRowSchema>;

const agendaRange = z
  .strictObject({ startMinute: minuteOfDay, endMinute: whole(1, 1440) })
  .refine(({ startMinute, endMinute }) => endMinute > startMinute, 'The range must end after its start.');

const agendaBlock = z.strictObject({
  type: z.literal('agenda'),
  purpose: z.enum(['overview', 'conflict_check']).optional(),
  range: agendaRange.optional(),
  focus: z.array(z.string()).max(2).optional(),
  pending: z.array(b2AgendaPendingSchema).max(40).optional(),
  timeZone: z.string(),
  days: z
    .array(z.strictObject({ date: z.string(), cards: z.array(b2CardSchema).max(80) }))
    .min(1)
    .max(7),
});

const summaryText = text(0, 160);

const summaryGroup = z.strictObject({
  key: summaryText,
  label: summaryText.optional(),
  colorId: paletteColor.optional(),
  minutes: count,
  events: count,
  segments: z
    .array(z.strictObject({ key: summaryText, minutes: z.int().positive() }))
    .max(7)
    .optional(),
});

/** How the time between two dates was spent. */
const summaryBlock = z.strictObject({
  type: z.literal('summary'),
  timeZone: z.string(),
  from: z.string(),
  to: z.string(),
  group: z.enum(['day', 'week', 'category']),
  category: z.strictObject({ name: summaryText, colorId: paletteColor }).optional(),
  title: text(0, 120).optional(),
  colorId: paletteColor.optional(),
  minutes: count,
  events: count,
  legend: z
    .array(z.strictObject({ key: summaryText, label: summaryText, colorId: paletteColor.optional() }))
    .max(7)
    .optional(),
  groups: z.array(summaryGroup).max(60),
});

/** What the chat draws below a turn's text. */
export const b2BlockSchema = z.discriminatedUnion('type', [
  z.strictObject({ type: z.literal('text'), text: text(0, 4000) }),
  z.strictObject({ type: z.literal('items'), cards: z.array(b2CardSchema).min(1).max(80) }),
  agendaBlock,
  z.strictObject({
    type: z.literal('free'),
    days: z.array(b2CardSchema).min(1).max(31),
    suggested: b2SlotSchema.optional(),
  }),
  z.strictObject({ type: z.literal('suggested'), slot: b2SlotSchema, reason: text(0, 200), conflicts }),
  z.strictObject({
    type: z.literal('choice'),
    id: text(1, 40),
    options: z.array(b2ChoiceOptionSchema).min(2).max(4),
    selected: text(0, 40).optional(),
  }),
  z.strictObject({ type: z.literal('changes'), rows: z.array(b2ChangeRowSchema).min(1).max(80) }),
  z.strictObject({ type: z.literal('customers'), cards: z.array(b2CustomerCardSchema).min(1).max(20) }),
  summaryBlock,
  z.strictObject({
    type: z.literal('memory'),
    entries: z.array(b2MemoryEntrySchema).min(1).max(10),
    intro: z.boolean().optional(),
  }),
]);
export type B2Block = z.infer<typeof b2BlockSchema>;
