import { expect, it } from 'vitest';
import { addDays, displayOccurrencesForDate, type RepeatRule, type Weekday } from '@/core';
import { type Random, randomFrom } from '@/core/rules/testRules';
import { event } from '@/core/testItems';
import { type B2Conversation, b2ExecutionSchema } from '@/data/schemas';
import { runSeeds, SEEDS } from '@/testing/sync/simulation';
import { TestDevice } from '@/testing/sync/TestDevice';
import { openServiceInProcess } from '../../inProcess';
import { newChat, WROTE_AT } from '../testChat';

const ZONE = 'Asia/Shanghai';
const onDay = (weekday: Weekday, startMinute: number) => ({
  id: `p${weekday}`,
  recurrence: { frequency: 'weekly' as const, weekdays: [weekday] },
  times: [{ id: 't', startMinute, duration: 60 }],
});

/** Each comes on Tuesdays and another day. */
const atOneHour = { repeat: { frequency: 'weekly', weekdays: [2, 5] } as RepeatRule, otherDay: '周五的' };
const atTwo = {
  repeat: { frequency: 'weekly', patterns: [onDay(2, 1140), onDay(6, 540)] } as RepeatRule,
  otherDay: '周六的',
};

/** Something about all times to come; what is said of one day first may take it away. */
function randomWords({ pick }: Random, day: string): string {
  const hour = pick('晚上八点', '上午十点', '下午三点');
  return pick(
    `以后${pick('', day)}游泳都改到${hour}`,
    `以后${pick('', day)}游泳都推迟半小时`,
    `以后${day}游泳改到周${pick('一', '四', '日')}`,
    `以后${day}游泳都取消`,
    `以后游泳都${pick('改在三楼', '改成两小时', '推迟一天')}`,
  );
}

/** What is in the schedule after some messages, saved one by one or all at the end; nothing where one of them isn't done. */
async function scheduleAfter(texts: readonly string[], repeat: RepeatRule, isSavedEach: boolean) {
  const service = openServiceInProcess({ now: () => new Date(WROTE_AT) });
  const user = service.signUp();
  const phone = new TestDevice(service);
  phone.signIn(user);
  await phone.engine.sync();
  const swimming = event({
    id: 'swim',
    title: '游泳',
    date: '2026-12-01',
    startMinute: 1110,
    repeat,
    timeZone: ZONE,
  });
  await phone.repository.transact((state) => void state.events.push(swimming));
  await phone.engine.sync();
  const { deviceId } = await phone.repository.read();
  const chat = newChat(service, user);

  const save = async (said: B2Conversation): Promise<void> => {
    const execution = b2ExecutionSchema.parse(await chat.approve(said, undefined, { deviceId }));
    await phone.repository.executeAssistant(execution, () => undefined);
    await phone.engine.sync();
    await chat.report(execution.approvalId);
  };

  try {
    let said: B2Conversation | undefined;
    for (const text of texts) {
      said = await chat.say(text);
      const isDone = said.turns.at(-1)?.text.includes('请核对后保存。');
      if (!isDone || said.proposal?.changes.some(({ blocked }) => blocked)) return undefined;
      if (isSavedEach) await save(said);
    }
    if (said && !isSavedEach) await save(said);
    const { events } = await phone.repository.read();
    return Array.from({ length: 21 }, (_, days) => addDays('2026-12-23', days)).flatMap((date) =>
      displayOccurrencesForDate(events, date, ZONE).map(({ displayStartMinute, duration, location }) =>
        [date, displayStartMinute, duration, location].join(' '),
      ),
    );
  } finally {
    service.close();
  }
}

async function simulate(seed: number): Promise<boolean> {
  const random = randomFrom(seed);
  const { repeat, otherDay } = random.pick(atOneHour, atTwo);
  const days = random.pick(['周二的', otherDay], [otherDay, '周二的']);
  const texts = days.map((day) => randomWords(random, day));
  const atOnce = await scheduleAfter(texts, repeat, false);
  const oneByOne = atOnce && (await scheduleAfter(texts, repeat, true));
  if (oneByOne) expect(atOnce, texts.join(' → ')).toEqual(oneByOne);
  return oneByOne !== undefined;
}

it('means the same by a second word, whether the first was saved before or not', async () => {
  const compared = await runSeeds(simulate);
  expect(compared.filter(Boolean).length).toBeGreaterThan(SEEDS / 4);
});
