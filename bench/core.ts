/*
 * Measures how fast the core works out occurrences, the notification plan and validation for the
 * bench schedule. All figures share `items`: each `prepare` replaces or edits it, and the measured
 * run then reads what it left. The cases differ in how much was already worked out for the same
 * item objects: nothing, everything, or everything but one changed item.
 */
import { addDays } from '@/core/clock/dateKeys';
import { notificationPlan } from '@/core/expansion/notificationPlan';
import { displayOccurrencesForDate } from '@/core/expansion/occurrences';
import { validateEvent } from '@/core/items';
import type { DateKey, ScheduleItem } from '@/core/types';
import type { Report } from './report';
import { benchSchedule, TODAY, VIEWER_ZONE } from './schedule';

/** What the month card asks for at once. */
const DAYS = 150;
/**
 * From 60 days before TODAY to 89 days after it.
 */
const dates = Array.from({ length: DAYS }, (_, index) => addDays(TODAY, index - 60));
/**
 * Day 90 after TODAY, the first one past `dates`, so `renewAndShow` hasn't asked for it.
 */
const nextDate = addDays(TODAY, DAYS - 60);
/**
 * Ten in the morning in the viewer's zone.
 */
const now = Date.parse(`${TODAY}T02:00:00.000Z`);

const showOn = (items: ScheduleItem[], shown: readonly DateKey[]): void => {
  for (const date of shown) displayOccurrencesForDate(items, date, VIEWER_ZONE);
};

/** The schedule's figures, held against parsing the same items' JSON text. */
export function coreBench(report: Report): void {
  const text = JSON.stringify(benchSchedule());
  const yardstick = (): ScheduleItem[] => JSON.parse(text);
  let items = yardstick();
  /** New items, of which nothing is known yet. */
  const renew = (): void => {
    // Parsing makes new objects, so nothing tied to the identity of the former ones can be reused.
    items = yardstick();
  };
  const renewAndShow = (): void => {
    renew();
    showOn(items, dates);
  };
  /** Changes an item that shows every day or nearly so: the change that costs most. */
  const changeOne = (): void => {
    const changed = items.find(
      ({ itemType, repeat }) => itemType === 'event' && repeat.frequency === 'daily',
    );
    // Only the changed item becomes a new object; the others keep their identity, which is the
    // point of the figures after a change.
    items = items.map((item) => (item === changed ? { ...item, title: '改名' } : item));
  };

  report({
    name: `${DAYS} days of occurrences from cold`,
    prepare: renew,
    run: () => showOn(items, dates),
    limit: 15,
    yardstick,
  });
  report({
    name: `${DAYS} days of occurrences after a daily event changed`,
    prepare: () => {
      renewAndShow();
      changeOne();
    },
    run: () => showOn(items, dates),
    limit: 5,
    yardstick,
  });
  report({
    name: 'one more day of occurrences',
    prepare: renewAndShow,
    run: () => showOn(items, [nextDate]),
    limit: 0.1,
    yardstick,
  });
  report({
    name: 'a day of occurrences again, a thousand times',
    prepare: renewAndShow,
    run: () => {
      for (let times = 0; times < 1000; times++) showOn(items, [TODAY]);
    },
    limit: 1,
    yardstick,
  });
  report({
    name: 'the notification plan from cold',
    prepare: renew,
    run: () => notificationPlan(items, now, VIEWER_ZONE),
    limit: 10,
    yardstick,
  });
  report({
    name: 'the notification plan after a daily event changed',
    prepare: () => {
      renew();
      // The result is dropped: this call only lets the measured one meet items that were planned
      // before.
      notificationPlan(items, now, VIEWER_ZONE);
      changeOne();
    },
    run: () => notificationPlan(items, now, VIEWER_ZONE),
    limit: 10,
    yardstick,
  });
  report({
    name: 'validating every item',
    prepare: renew,
    run: () => items.filter((item) => validateEvent(item) !== null),
    limit: 5,
    yardstick,
  });
}
