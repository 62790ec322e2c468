/*
 * Tests how saved items are read: conversion of older forms, refusal of broken lists, and the
 * memory of items already found good. The reader keeps that memory for the whole module, so items
 * with the same id can meet forms left by earlier tests. Most cases go through JSON text as a real
 * start would; the last group passes objects, because there it matters which object comes back.
 */
import { describe, expect, it } from 'vitest';
import { type RepeatRule, type ScheduleItem, validateEvent } from '@/core';
import { randomFrom, randomPatternRule, randomRecurrence } from '@/core/rules/testRules';
import { event, reminder } from '@/core/testItems';
import { assistantRecurrenceSchema } from '@/data/schemas';
import { readSavedSchedule, savedSchedule } from './savedSchedule';

const read = (...items: unknown[]): ScheduleItem[] => readSavedSchedule(JSON.stringify(items));

/**
 * Turns a present item into an older one: the two separate fields go, and `kind` takes their
 * place.
 */
const older = ({ itemType: _, categoryId: __, ...values }: ScheduleItem, kind: string): object => ({
  ...values,
  kind,
});

const patched = (patch: object): object => event({ exceptions: { '2026-01-05': { patch } } });

describe('readSavedSchedule', () => {
  it('brings items of older versions into their present form', () => {
    const [meeting, call] = read(
      { ...older(event({ id: 'meeting' }), 'meeting'), emoji: '📅' },
      older(reminder({ id: 'call', reminders: [5] }), 'reminder'),
    );
    expect(meeting).toMatchObject({ itemType: 'event', categoryId: 'meeting', colorId: null, revision: 0 });
    expect(meeting).not.toHaveProperty('emoji');
    expect(meeting).not.toHaveProperty('kind');
    // The reminder went in with [5]: whatever a reminder held, reading sets its list to [0].
    expect(call).toMatchObject({ itemType: 'reminder', categoryId: null, colorId: null, reminders: [0] });
  });

  it('gives a linked reminder the zone of its event', () => {
    const linked = reminder({ linkedEventId: 'event', timeZone: 'Europe/Paris' });
    expect(read(event({ timeZone: 'Asia/Shanghai' }), linked)[1]?.timeZone).toBe('Asia/Shanghai');
    // An event without a zone has none to give, so the reminder keeps its own.
    expect(read(event(), linked)[1]?.timeZone).toBe('Europe/Paris');
  });

  // Two rows differ from good keys by little: 2026-02-30 has the shape of a date but is no day of
  // the calendar, and the slot key starts with 81 characters where 80 are allowed.
  it.each<[string, unknown[]]>([
    ['no list', [{}, {}].map(() => 'text')],
    ['a repeated id', [event(), event()]],
    ['a link to a reminder', [reminder(), reminder({ id: 'other', linkedEventId: 'reminder' })]],
    ['a link from an event', [event(), event({ id: 'other', linkedEventId: 'event' })]],
    ['a link to nothing', [reminder({ linkedEventId: 'gone' })]],
    ['a negative revision', [event({ revision: -1 })]],
    ['a blank title', [event({ title: ' ' })]],
    ['a changed occurrence of no date', [event({ exceptions: { '2026-02-30': {} } })]],
    ['a changed occurrence of no slot', [event({ exceptions: { [`${'a'.repeat(81)}/b/2026-01-05`]: {} } })]],
    ['an occurrence with a rule of its own', [patched({ repeat: { frequency: 'none' } })]],
    ['an occurrence that is invalid by itself', [patched({ title: '' })]],
  ])('refuses %s', (_, items) => {
    expect(() => read(...items)).toThrow('Invalid saved schedule.');
  });

  it('reads what it returned as it is, start after start', () => {
    for (let seed = 0; seed < 40; seed++) {
      const random = randomFrom(seed);
      const recurrence = randomRecurrence(random);
      // Each weekday of the rule gets a time of its own, from minute 570 to 660; a rule without
      // weekdays leaves the field undefined.
      const weekdayTimes = recurrence.weekdays?.map((weekday) => ({
        weekday,
        startMinute: 570,
        duration: 90,
      }));
      const repeat = random.pick<RepeatRule>(
        { frequency: 'none' },
        { ...recurrence, weekdayTimes, until: '2027-01-31' },
        randomPatternRule(random, '2026-01-05'),
      );
      // Random parts can add up to a rule that the core refuses. Reading it would throw, which is
      // not what this test is about.
      if (validateEvent(event({ repeat })) !== null) continue;
      const exceptions = random.pick(undefined, { 'p0/t0/2026-01-12': {} });
      const ended: RepeatRule = { frequency: 'daily', windowEnd: { date: '2026-02-01', keys: [] } };
      // The ids share a prefix, so that one replacement below renames the items and the link
      // between them alike.
      const items = read(
        event({ id: 'seen-event', repeat, exceptions, duration: random.pick(60, 2000) }),
        reminder({
          id: 'seen-reminder',
          date: '2026-01-04',
          linkedEventId: 'seen-event',
          repeat: random.pick(repeat, ended),
        }),
        older(event({ id: 'seen-older' }), 'class'),
      );
      // Under other ids the items are new to the reader.
      const text = JSON.stringify(items).replaceAll('seen-', 'fresh-');
      // Comparing text makes the order of the fields count too, not just their values.
      expect(JSON.stringify(readSavedSchedule(text))).toBe(text);
      // Else every sync would take items for changed that only come back from the cloud.
      for (const { repeat: rule } of items) {
        expect(JSON.stringify(assistantRecurrenceSchema.parse(rule))).toBe(JSON.stringify(rule));
      }
    }
  });
});

describe('savedSchedule', () => {
  it('checks an item again once it was altered, and its reminders with it', () => {
    const items = savedSchedule([event(), reminder({ linkedEventId: 'event' })]);
    const [first, linked] = items;
    if (!first || !linked) throw new Error('Two items were read.');
    // An unaltered item comes back as the same object, not as an equal copy.
    expect(savedSchedule(items)[0]).toBe(first);

    // Only the event differs here. The reminder is finished again because its event is, and so
    // takes over the new zone.
    const moved = savedSchedule([{ ...first, timeZone: 'Asia/Tokyo' }, linked]);
    expect(moved[1]?.timeZone).toBe('Asia/Tokyo');
    // The memory holds a copy of its own, so an item altered in place no longer matches it and is
    // checked anew.
    first.title = '';
    expect(() => savedSchedule(items)).toThrow('Invalid saved schedule.');
  });
});
