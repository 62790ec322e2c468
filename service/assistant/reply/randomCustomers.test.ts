import { afterAll, expect, it } from 'vitest';
import { type Random, randomFrom } from '@/core/rules/testRules';
import type { B2Conversation } from '@/data/schemas';
import { runSeeds, SEEDS } from '@/testing/sync/simulation';
import { createCustomer } from '../../customers/customerBook';
import { openServiceInProcess } from '../../inProcess';
import { batchOf, eventOf, newDevice, upsert } from '../../sync/testDevice';
import { newChat, WROTE_AT } from '../testChat';

const now = new Date(WROTE_AT);
const service = openServiceInProcess({ now: () => now });
afterAll(() => service.close());

interface Booked {
  id: string;
  title: string;
  /** Whose it is, though the title may not say so. */
  name?: string;
  isContact?: boolean;
}

const NAMES = ['李姐', '王敏', 'Amy'];

/** What some customers have booked, when to contact them, and what is the user's own. */
function randomSchedule({ pick }: Random): Booked[] {
  const booked = NAMES.flatMap((name) =>
    pick([], ['护理'], ['护理'], ['护理', '烫染']).map(
      (title): Booked => ({
        id: `${name} ${title}`,
        name,
        title: pick(title, `补水${title}`, `${name}${title}`),
      }),
    ),
  );
  const contacts = NAMES.filter(() => pick(true, false)).map(
    (name): Booked => ({ id: `call ${name}`, name, title: pick(`联系${name}`, '回访'), isContact: true }),
  );
  return [...booked, ...contacts, { id: 'meeting', title: '例会' }, { id: 'piano', title: '女儿钢琴课' }];
}

/** Ways to say that somebody's appointment moves or is cancelled: by name, for a reason, or in the chat about them. */
function randomWords({ pick }: Random, name: string): { text: string; isTheirChat?: boolean } {
  const what = pick('改到1月3号', '取消');
  const isMove = what !== '取消';
  return pick<{ text: string; isTheirChat?: boolean }>(
    { text: isMove ? `${name}${pick('', '的预约')}${what}` : `取消${name}的预约` },
    { text: `${name}${pick('说', '')}临时有事，${what}${isMove ? '' : '吧'}` },
    { text: isMove ? `${name}来不了了，${what}` : `${name}来不了了` },
    { text: isMove ? what : '取消预约', isTheirChat: true },
    { text: isMove ? `没空，${what}` : '她来不了了', isTheirChat: true },
  );
}

const changedIn = ({ proposal }: B2Conversation): string[] =>
  (proposal?.changes ?? []).flatMap(({ blocked, target }) => (target && !blocked ? [target.itemId] : []));

async function simulate(seed: number): Promise<boolean> {
  const random = randomFrom(seed);
  const user = service.signUp();
  const ids = new Map(
    NAMES.map((name) => [
      name,
      createCustomer({ database: service.database, userId: user.userId, now }, { name }).id,
    ]),
  );
  const schedule = randomSchedule(random);
  const events = schedule.map(({ id, title, name, isContact }, index) =>
    upsert(
      eventOf(id, {
        title,
        date: `2026-12-${24 + (index % 7)}`,
        startMinute: 540 + 60 * random.below(9),
        ...(name && { customerId: ids.get(name) }),
        ...(isContact && { itemType: 'reminder', duration: 1 }),
      }),
    ),
  );
  await newDevice(service, user).push(batchOf(...events));
  const { say } = newChat(service, user);

  const name = random.pick('李姐', '王敏', 'Amy');
  const [other = ''] = NAMES.filter((each) => each !== name);
  const { text, isTheirChat } = randomWords(random, name);
  const before = random.pick('', `${other}什么时候来`, `${other}改到1月4号`, '例会是几点');
  const waiting = before ? changedIn(await say(before)) : [];
  const said = await say(text, isTheirChat ? { customerId: ids.get(name) } : {});
  const changed = changedIn(said).filter((id) => !waiting.includes(id));
  const theirs = schedule.filter((each) => each.name === name && !each.isContact).map(({ id }) => id);
  const told = [before, text, isTheirChat ? name : '', ...schedule.map(({ title }) => title)].join(' | ');
  // What waits of another customer stays, and nothing but theirs changes.
  expect(changedIn(said), told).toEqual(expect.arrayContaining(waiting));
  expect(theirs, `${told}: ${changed}`).toEqual(expect.arrayContaining(changed));
  if (theirs.length === 1) expect(changed, told).toEqual(theirs);
  return theirs.length === 1;
}

it('moves and cancels what a customer has booked, and nothing else, however that is said', async () => {
  const found = await runSeeds(simulate);
  expect(found.filter(Boolean).length).toBeGreaterThan(SEEDS / 4);
});
