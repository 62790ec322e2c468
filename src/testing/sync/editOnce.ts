import { deleteScheduleItem, type ScheduleItem, updateScheduleItem } from '@/core';
import { findOccurrence } from '@/core/edits/itemFamily';
import type { Random } from '@/core/rules/testRules';
import { day, event, reminder } from '@/core/testItems';
import { entityKey, type LocalState } from '@/data';
import { savedSchedule } from '@/data/records/savedSchedule';
import { t } from '@/i18n';
import { newId } from './simulation';
import type { TestDevice } from './TestDevice';

/** A text that somebody wrote into a field. */
export interface Written {
  key: string;
  field: string;
  text: string;
}

interface Situation {
  state: LocalState;
  random: Random;
  /** What is written; it stands nowhere else. */
  text: string;
  /** For what is made anew. */
  id: string;
  takePhoto: () => string;
}

/** With few items, two people often change the same one. */
const MOST = 4;

const dates = ['2026-01-07', '2026-01-09', '2026-01-12'] as const;

const anyOf = <T>({ below }: Random, list: readonly T[]): T | undefined => list[below(list.length || 1)];

const isEvent = ({ itemType }: ScheduleItem): boolean => itemType === 'event';

/** What a user can do, each giving where the text then stands. */
const edits: ((situation: Situation) => Written[])[] = [
  function addEvent({ state, random, text, id }) {
    if (state.events.length > MOST) return [];
    const repeat = random.pick({ frequency: 'none' } as const, { frequency: 'daily' } as const);
    const categoryId = anyOf(random, state.categories)?.id ?? null;
    state.events.push(event({ id, title: text, repeat, categoryId }));
    return [{ key: entityKey('event', id), field: 'title', text }];
  },
  function addLinkedReminder({ state, random, text, id }) {
    const parent = anyOf(random, state.events.filter(isEvent));
    if (!parent || state.events.length > MOST) return [];
    const { date, repeat } = parent;
    state.events.push(
      reminder({ id, title: text, date, repeat, linkedEventId: parent.id, reminderOffsetMinutes: 10 }),
    );
    return [{ key: entityKey('event', id), field: 'title', text }];
  },
  function addDay({ state, random, text, id, takePhoto }) {
    if (state.days.length > MOST) return [];
    const linkedEventId = random.pick(null, state.events.find(isEvent)?.id ?? null);
    const photoUri = random.pick(null, takePhoto());
    state.days.push(day({ id, title: text, photoUri, linkedEventId }));
    return [{ key: entityKey('day', id), field: 'title', text }];
  },
  function addCategory({ state, text, id }) {
    if (state.categories.length > MOST) return [];
    state.categories.push({ id, name: text, colorId: 'teal', colorMode: 'fixed' });
    return [{ key: entityKey('category', id), field: 'name', text }];
  },
  function renameCategory({ state, random, text }) {
    const category = anyOf(random, state.categories);
    if (!category) return [];
    category.name = text;
    return [{ key: entityKey('category', category.id), field: 'name', text }];
  },
  function removeCategory({ state, random }) {
    const category = anyOf(random, state.categories);
    if (!category) return [];
    state.categories = state.categories.filter((other) => other !== category);
    for (const item of state.events) if (item.categoryId === category.id) item.categoryId = null;
    return [];
  },
  function changeDay({ state, random, text, takePhoto }) {
    const changed = anyOf(random, state.days);
    if (!changed) return [];
    const field = random.pick('title', 'note');
    changed[field] = text;
    changed.revision += 1;
    if (random.below(3) === 0) changed.photoUri = random.pick(null, takePhoto());
    return [{ key: entityKey('day', changed.id), field, text }];
  },
  function removeDay({ state, random }) {
    const removed = anyOf(random, state.days);
    state.days = state.days.filter((other) => other !== removed);
    return [];
  },
  function removeItem({ state, random }) {
    const item = anyOf(random, state.events);
    if (!item) return [];
    state.events = deleteScheduleItem(state.events, item.id, 'series', item.date, item.revision ?? 0);
    return [];
  },
  function changePartOfSeries({ state, random, text }) {
    const date = random.pick(...dates);
    const series = anyOf(
      random,
      state.events.filter((item) => item.repeat.frequency === 'daily' && !item.linkedEventId),
    );
    if (!series || !findOccurrence(state.events, series, date)) return [];
    const scope = random.pick('occurrence' as const, 'following' as const);
    const edited = { ...series, date, title: text };
    const reminders = state.events.filter(({ linkedEventId }) => linkedEventId === series.id);
    const revision = series.revision ?? 0;
    state.events = updateScheduleItem(state.events, edited, scope, date, revision, reminders, true);
    return [];
  },
  function changeItem({ state, random, text }) {
    const item = anyOf(random, state.events);
    if (!item) return [];
    const field = random.pick('title', 'note', 'location');
    item[field] = text;
    item.revision = (item.revision ?? 0) + 1;
    return [{ key: entityKey('event', item.id), field, text }];
  },
];

const changeItem = edits.at(-1);

/** Makes one random edit with a text that stands nowhere else; gives where its user finds it. */
export async function editOnce(device: TestDevice, random: Random, text: string): Promise<Written[]> {
  const edit = random.below(4) === 0 ? changeItem : anyOf(random, edits);
  const id = newId(random, `新${text}`);
  const takePhoto = (): string => {
    const uri = `file:///${id}.jpg`;
    device.files.set(uri, Buffer.from(text).toString('base64'));
    return uri;
  };
  try {
    return await device.repository.transact((state) => {
      const written = edit?.({ state, random, text, id, takePhoto }) ?? [];
      state.events = savedSchedule(state.events);
      return written;
    });
  } catch (failure) {
    // The app says the same to its user.
    if (failure instanceof Error && failure.message === t('data.importInProgress')) return [];
    throw failure;
  }
}
