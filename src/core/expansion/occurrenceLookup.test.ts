import { expect, it } from 'vitest';
import { addDays } from '../clock/dateKeys';
import { randomSchedule } from '../testSchedules';
import { occurrenceByKey, occurrenceNear } from './occurrenceLookup';
import { displayOccurrencesForDate } from './occurrences';

const TODAY = '2026-03-09';
const DAYS = 60;

it('finds every occurrence that is shown by its key, and the next one of an item from any day', () => {
  let found = 0;
  for (let seed = 0; seed < 40; seed++) {
    const { items, viewerZone } = randomSchedule(seed, 'America/New_York', TODAY);
    const shown = Array.from({ length: DAYS }, (_, day) =>
      displayOccurrencesForDate(items, addDays(TODAY, day - DAYS / 2), viewerZone),
    )
      .flat()
      .filter(({ displayContinued }) => !displayContinued);
    for (const occurrence of shown) {
      const { id, occurrenceKey } = occurrence;
      expect(occurrenceByKey(items, id, occurrenceKey, viewerZone)).toEqual(occurrence);
    }
    for (const { id } of items) {
      const next = shown.find((occurrence) => occurrence.id === id && occurrence.displayDate >= TODAY);
      if (next) expect(occurrenceNear(items, id, TODAY, viewerZone)).toEqual(next);
    }
    found += shown.length;
  }
  expect(found).toBeGreaterThan(1000);
});
