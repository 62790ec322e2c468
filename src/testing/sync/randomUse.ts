import { deleteScheduleItem, type MatterDay, type ScheduleItem, updateScheduleItem } from '@/core';
import type { Random } from '@/core/rules/testRules';
import { day, event, reminder } from '@/core/testItems';
import { entityKey, type LocalState } from '@/data';
import type { TestDevice } from './TestDevice';

/** A text that somebody wrote into a field. */
export interface Written {
  key: string;
  field: string;
  text: string;
}

const dates = ['2026-01-07', '2026-01-09', '2026-01-12'];

const textFields = ['title', 'note', 'location'] as const;

const anyOf = <T>(random: Random, list: readonly T[]): T | undefined => list[random.below(list.length || 1)];

const put = <T extends { id: string }>(list: readonly T[], changed: T): T[] =>
  list.map((record) => (record.id === changed.id ? changed : record));

/** One random thing that a user does; gives what they wrote. */
export async function useOnce(device: TestDevice, random: Random, step: number): Promise<Written[]> {
  const { below, pick } = random;
  const text = `文${step}`;
  const id = `新${step}`;
  const { events, days, categories } = await device.repository.read();
  const item = anyOf(random, events);
  const someDay = anyOf(random, days);
  const change = (make: (state: LocalState) => void): Promise<void> =>
    device.repository.transact((state) => make(state));
  const setEvents = (next: ScheduleItem[]): Promise<void> => device.repository.saveSchedule(next, events);
  const setDays = (next: MatterDay[]): Promise<void> =>
    change((state) => {
      state.days = next;
    });
  const photo = (): string | null => {
    if (below(2) === 0) return null;
    const uri = `file:///${id}.jpg`;
    device.files.set(uri, Buffer.from(text).toString('base64'));
    return uri;
  };
  const wroteNew = (kind: string): Written[] => [{ key: entityKey(kind, id), field: 'title', text }];

  switch (below(14)) {
    case 0:
    case 1: {
      const repeat = pick({ frequency: 'none' } as const, { frequency: 'daily' } as const);
      const categoryId = anyOf(random, categories)?.id ?? null;
      await setEvents([...events, event({ id, title: text, repeat, categoryId })]);
      return wroteNew('event');
    }
    case 2: {
      const parent = anyOf(
        random,
        events.filter(({ itemType }) => itemType === 'event'),
      );
      if (!parent) return [];
      const linked = { linkedEventId: parent.id, reminderOffsetMinutes: 10, repeat: parent.repeat };
      await setEvents([...events, reminder({ id, title: text, date: parent.date, ...linked })]);
      return wroteNew('event');
    }
    case 3: {
      const linkedEventId = pick(null, events.find(({ itemType }) => itemType === 'event')?.id ?? null);
      await setDays([...days, day({ id, title: text, photoUri: photo(), linkedEventId })]);
      return wroteNew('day');
    }
    case 4: {
      if (categories.length > 4) return [];
      await change((state) => {
        state.categories.push({ id, name: text, colorId: 'teal', colorMode: 'fixed' });
      });
      return [{ key: entityKey('category', id), field: 'name', text }];
    }
    case 5: {
      const category = anyOf(random, categories);
      if (!category) return [];
      if (below(3) === 0) {
        await device.repository.deleteCategory(category.id, null);
        return [];
      }
      await device.repository.saveCategories(put(categories, { ...category, name: text }));
      return [{ key: entityKey('category', category.id), field: 'name', text }];
    }
    case 6: {
      if (!someDay) return [];
      const field = pick('title', 'note');
      const changed = { ...someDay, [field]: text, revision: someDay.revision + 1 };
      await setDays(put(days, below(3) === 0 ? { ...changed, photoUri: photo() } : changed));
      return [{ key: entityKey('day', someDay.id), field, text }];
    }
    case 7:
      if (someDay && below(3) === 0) await setDays(days.filter((other) => other !== someDay));
      return [];
    case 8: {
      if (!item || below(2) > 0) return [];
      await setEvents(deleteScheduleItem(events, item.id, 'series', item.date, item.revision ?? 0));
      return [];
    }
    case 9:
    case 10: {
      if (!item || item.repeat.frequency === 'none' || item.linkedEventId) return [];
      const date = pick('', ...dates);
      if (date <= item.date) return [];
      const scope = pick('occurrence' as const, 'following' as const);
      const edited = { ...item, date, title: text };
      const reminders = events.filter(({ linkedEventId }) => linkedEventId === item.id);
      try {
        await setEvents(updateScheduleItem(events, edited, scope, date, item.revision ?? 0, reminders, true));
      } catch {
        // The series may have ended before the date.
      }
      return [];
    }
    default: {
      if (!item) return [];
      const field = pick(...textFields);
      await setEvents(put(events, { ...item, [field]: text, revision: (item.revision ?? 0) + 1 }));
      return [{ key: entityKey('event', item.id), field, text }];
    }
  }
}
