import { isDeepStrictEqual } from 'node:util';
import { expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import { type Random, randomFrom } from '@/core/rules/testRules';
import type { SyncBatch } from '@/data/schemas';
import { item } from '@/data/schemas/testRecords';
import { openServiceInProcess } from '../inProcess';
import { batchOf, eventOf, newDevice, removal, upsert } from './testDevice';

type Service = ReturnType<typeof openServiceInProcess>;

/** One thing that a user changes on a device. */
type Edit = (item: ScheduleItem) => ScheduleItem;

interface Entry {
  batch: SyncBatch;
  id: string;
  made: ScheduleItem | null;
  edit: Edit | null;
  hasArrived: boolean;
}

/** What the cloud must hold: each change made on the item as it is when the change arrives. */
type Expected = Map<string, ScheduleItem | null>;

/** A device that keeps a copy of the cloud, with what it has not sent yet on top, as the app does. */
function newPerson(service: Service, user: ReturnType<Service['signUp']>, expected: Expected) {
  const device = newDevice(service, user);
  const cloud = new Map<string, { revision: number; item: ScheduleItem | null }>();
  let cursor = 0;
  let outbox: Entry[] = [];

  /** What the user sees. It is made anew only when something was read from the cloud. */
  let items = new Map<string, ScheduleItem>();

  const show = (id: string, item: ScheduleItem | null | undefined): void => {
    if (item) items.set(id, item);
    else items.delete(id);
  };
  const change = (item: ScheduleItem, edit: Edit | null): void => {
    const base = cloud.get(item.id)?.revision ?? 0;
    const made = edit?.(item) ?? null;
    const batch = batchOf(made ? upsert(eventOf(item.id, made), base) : removal(eventOf(item.id), base));
    outbox.push({ batch, id: item.id, made, edit, hasArrived: false });
    show(item.id, made);
  };
  /** Sends some of what waits; the answer may get lost on its way. */
  const push = async (count: number, isAnswerLost: boolean): Promise<void> => {
    const sent = outbox.slice(0, count);
    if (sent.length === 0) return;
    await device.push(...sent.map(({ batch }) => batch));
    for (const entry of sent) {
      const current = expected.get(entry.id);
      if (!entry.hasArrived && current !== null) {
        expected.set(entry.id, current && entry.edit ? entry.edit(current) : entry.made);
      }
      entry.hasArrived = true;
    }
    if (!isAnswerLost) outbox = outbox.slice(sent.length);
  };
  const pull = async (betweenPages: () => Promise<unknown>): Promise<void> => {
    // The app reads only after an answer to what it sent.
    if (outbox.some(({ hasArrived }) => hasArrived)) return;
    const { changes, waterline } = await device.pull(cursor, betweenPages);
    for (const { entityId, revision, entity } of changes) {
      cloud.set(entityId, { revision, item: entity?.kind === 'event' ? entity.value : null });
    }
    cursor = waterline;
    items = new Map();
    for (const [id, { item }] of cloud) show(id, item);
    for (const { id, made } of outbox) if (cloud.get(id)?.item !== null) show(id, made);
  };
  return { view: () => [...items.values()], change, push, pull, device };
}

const randomEdit = ({ below, pick }: Random, step: number): Edit => {
  const text = String(step);
  const key = `2026-03-${10 + below(3)}`;
  return pick<Edit>(
    (item) => ({ ...item, title: text }),
    (item) => ({ ...item, note: text }),
    ({ note: _, ...item }) => item,
    (item) => ({ ...item, exceptions: { ...item.exceptions, [key]: { patch: { title: text } } } }),
    ({ exceptions: { [key]: _, ...others } = {}, ...item }) => ({ ...item, exceptions: others }),
  );
};

const dailyItem: ScheduleItem = { ...item, repeat: { frequency: 'daily' } };

/** An item without what the cloud may count or write in its own way. */
const plain = ({ revision: _, exceptions = {}, ...item }: ScheduleItem) => ({
  ...item,
  exceptions,
});

it('loses no change of three devices, in whatever order they send, read and miss answers', async () => {
  for (let seed = 0; seed < 60; seed++) {
    const random = randomFrom(seed);
    const { below } = random;
    const service = openServiceInProcess({ pageSize: 1 + below(3) });
    const user = service.signUp();
    const expected: Expected = new Map();
    const people = [1, 2, 3].map(() => newPerson(service, user, expected));
    const anybody = (among = people) => among[below(among.length)] ?? newPerson(service, user, expected);

    for (let step = 0; step < 60; step++) {
      const person = anybody();
      const items = person.view();
      const item = items[below(items.length || 1)];
      const action = below(10);
      if (!item || action === 0) {
        person.change({ ...dailyItem, id: `${seed}-${step}` }, (made) => made);
      } else if (action === 1) person.change(item, null);
      else if (action < 6) {
        const edit = randomEdit(random, step);
        // The app sends nothing for an edit that changes nothing.
        if (!isDeepStrictEqual(plain(edit(item)), plain(item))) person.change(item, edit);
      } else if (action < 8) await person.push(1 + below(3), below(4) === 0);
      else await person.pull(() => anybody(people.filter((other) => other !== person)).push(1, true));
    }

    for (const person of people) await person.push(20, false);
    const live = [...expected.values()].filter((item) => item !== null);
    for (const person of people) {
      await person.pull(async () => undefined);
      const found = person.view().map(plain);
      expect(new Set(found), `seed ${seed}`).toEqual(new Set(live.map(plain)));
    }
    expect(await people[0]?.device.status()).toMatchObject({ liveCount: live.length });
    service.close();
  }
});
