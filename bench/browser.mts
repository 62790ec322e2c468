/*
 * Drives the web app in a real browser and prints how long each user step kept the page from
 * answering. A temporary profile is seeded with a stored schedule, signed up, then filled with
 * customers, days and a long chat, since the later steps open exactly those. The rounds run first
 * at full speed, then with the processor throttled, and `isSlow` decides which table, aims and
 * pauses apply. Every figure passes through `note`, and the tables are printed once the browser
 * and service are closed.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Page } from 'playwright-core';
import { zonedClock } from '@/core';
import { launchProfile, startService } from '../e2e/service';
import { press, signUp } from '../e2e/signUp';
import { fillAccount } from './account';
import { benchSchedule, VIEWER_ZONE } from './schedule';

declare global {
  interface Window {
    longTasks: number[];
    /** When the first row of the home tab stood, on the page's clock: looking for it meanwhile would slow the start. */
    firstRow: Promise<number>;
  }
}

/** The most milliseconds that a step may keep the app from answering, on this computer. */
const AIM = 50;
/**
 * For steps that handle hundreds of items at once. It counts at full speed only, as those steps
 * aren't repeated on the slowed processor.
 */
const BULK_AIM = 200;
const ROUNDS = 3;

/** An ordinary phone is so many times slower. */
const SLOWDOWN = 6;
/**
 * Keys must match the names given to `note` letter for letter: a step that isn't found here is
 * held to SLOW_AIM.
 */
const slowAims: Record<string, number> = {
  'start until the first rows stand': 1500,
  'opening the schedule tab': 300,
  'opening 3,000 customers': 300,
  'opening 500 days': 300,
  'opening a chat of 100 turns': 300,
};
const SLOW_AIM = 100;

const categories = [
  { id: 'personal', name: '个人', colorId: 'sage', colorMode: 'fixed' },
  { id: 'meeting', name: '会议', colorId: 'coral', colorMode: 'fixed' },
  { id: 'follow-up', name: '跟进', colorId: 'teal', colorMode: 'customizable' },
];

const service = await startService();
const profile = mkdtempSync(join(tmpdir(), 'wrenfold-bench-'));
const blocked = new Map<string, { aim: number; times: number[] }>();
const slowPhone = new Map<string, { aim: number; times: number[] }>();
/**
 * Turned on together with the throttling and never turned off, so whatever is to be measured at
 * full speed must come before.
 */
let isSlow = false;

/** Long enough for what a step leads to, such as a list drawn after its animation. */
const rest = (): number => (isSlow ? 2500 : 700);

function note(name: string, time: number, aim: number): void {
  const table = isSlow ? slowPhone : blocked;
  // On the slowed processor the caller's aim is ignored: 'saving' gets 100 there, 'opening 500
  // days' gets 300.
  const used = isSlow ? (slowAims[name] ?? SLOW_AIM) : aim;
  const { times } = table.get(name) ?? { times: [] };
  table.set(name, { aim: used, times: [...times, time] });
}

/** Does something as a user would and notes the longest task that it caused. */
async function measure(page: Page, name: string, step: () => Promise<unknown>, aim = AIM): Promise<void> {
  // Lets the tasks of the step before finish, so that they are cleared below and not counted
  // against this one.
  await page.waitForTimeout(rest());
  await page.evaluate(() => {
    window.longTasks = [];
  });
  await step();
  await page.waitForTimeout(rest());
  // The browser reports only tasks of more than 50 ms. With none the list is empty, and the 0
  // keeps Math.max from giving -Infinity.
  const longest = await page.evaluate(() => Math.max(0, ...window.longTasks));
  note(name, longest, aim);
}

async function drag(page: Page, [x, y]: [number, number], [right, down]: [number, number]): Promise<void> {
  await page.mouse.move(x, y);
  await page.mouse.down();
  // Twelve small moves instead of one jump, so that the page sees a gesture under way.
  await page.mouse.move(x + right, y + down, { steps: 12 });
  await page.mouse.up();
}

/** Finds some 250 items, looks at what their deletion would take with it, and gives them another category. */
async function manageMany(page: Page, category: string): Promise<void> {
  await page.goto(new URL('/settings/manage-schedule', service.address).href);
  const search = page.getByPlaceholder('搜索日程');
  await search.waitFor();
  await measure(page, 'finding many items', () => search.fill('瑜伽课'), BULK_AIM);
  await measure(page, 'selecting them', () => press(page, '全选'), BULK_AIM);
  await measure(page, 'reviewing their deletion', () => press(page, '删除…'), BULK_AIM);
  // Only the review is measured. Backing out keeps the items for the change of category and for
  // the next pass.
  await press(page, '取消');
  await press(page, '分类');
  // Playwright refuses to click when several buttons match, hence the choice of the last one.
  await page.getByRole('button', { name: category }).last().click();
  const apply = page.getByRole('button', { name: /^应用到/ });
  await measure(page, 'changing their category', () => apply.click(), BULK_AIM);
}

/**
 * A row is known by its accessible name: a full-width comma followed by a time, 逾期 or 全天.
 */
const rows = (page: Page) => page.getByRole('button', { name: /，(\d\d:\d\d|逾期|全天)/ });

/** Talks until the chat has 100 turns. */
async function chatAtLength(page: Page): Promise<void> {
  await press(page, '问问Zolvi');
  for (let turn = 0; turn < 50; turn++) {
    await page.getByLabel('发给Zolvi的内容').fill(turn % 2 ? '明天有什么安排' : '这周哪天有空');
    await press(page, '发送');
    // The stop button shows that the reply has begun. Without this wait, the send button still
    // standing from before could pass for the end of the reply. Fifty messages with their replies
    // make the 100 turns.
    await page.getByRole('button', { name: '停止', exact: true }).waitFor();
    await page.getByRole('button', { name: '发送', exact: true }).waitFor();
  }
  await page.goBack();
}

async function openMuch(page: Page): Promise<void> {
  await measure(page, 'opening 3,000 customers', () => page.getByRole('tab', { name: '客户' }).click());
  await page.getByRole('tab', { name: '我的' }).click();
  await measure(page, 'opening 500 days', () => press(page, '倒数日'));
  await page.getByRole('tab', { name: '任务' }).click();
  await measure(page, 'opening a chat of 100 turns', () => press(page, '问问Zolvi'));
  await page.goBack();
}

async function round(page: Page): Promise<void> {
  // A start doesn't wait for what was open before to be cleared away.
  await page.goto('about:blank');
  await page.goto(service.address);
  const firstRow = await page.evaluate(() => window.firstRow);
  // Noted only when slow, where `slowAims` holds 1500 for this name; the 0 is therefore never
  // used.
  if (isSlow) note('start until the first rows stand', firstRow, 0);
  await measure(page, 'opening the schedule tab', () => page.getByRole('tab', { name: '日程' }).click());
  // From x 320 to x 70 on a page 390 wide: a swipe to the left.
  await measure(page, 'turning a day', () => drag(page, [320, 500], [-250, 0]));
  await measure(page, 'opening the month card', () => drag(page, [195, 110], [0, 300]));
  await press(page, '关闭日历');

  await press(page, '搜索日程');
  const search = page.getByPlaceholder('搜索事件和提醒');
  // All three letters are noted under one name, so this line of the table has three figures for
  // each round.
  for (const letter of 'wns') {
    await measure(page, 'a keystroke of search', () => search.press(letter));
  }
  await press(page, '关闭');

  await rows(page).first().click();
  await measure(page, 'opening the editor', () => page.getByRole('button', { name: /^编辑/ }).click());
  const title = page.getByLabel('标题');
  await measure(page, 'typing a letter in the editor', () => title.press('a'));
  await measure(page, 'saving', () => page.getByRole('button', { name: /^保存/ }).click());
  await openMuch(page);
}

const { date } = zonedClock(Date.now(), VIEWER_ZONE);
const context = await launchProfile(profile, {
  viewport: { width: 390, height: 844 },
  locale: 'zh-CN',
  timezoneId: VIEWER_ZONE,
});
try {
  // The app takes in what its first version had stored.
  await context.addInitScript(
    (stored) => {
      // This runs in every new document. The blank page between rounds has the origin 'null' and
      // no storage to read, and a page that already has stored entries keeps them, so later starts
      // don't get the seed again.
      if (location.origin === 'null' || localStorage.length > 0) return;
      for (const [key, value] of Object.entries(stored)) localStorage.setItem(key, value);
    },
    {
      'wrenfold:m1:schedule:v1': JSON.stringify(benchSchedule(date)),
      'wrenfold:categories:v1': JSON.stringify(categories),
    },
  );
  await context.addInitScript(() => {
    window.longTasks = [];
    new PerformanceObserver((list) => {
      window.longTasks.push(...list.getEntries().map(({ duration }) => duration));
    }).observe({ type: 'longtask' });
    // The same pattern as in `rows`, written out again because this function runs inside the page
    // and can't reach the module's values. Change both together.
    const rowNames = /，(\d\d:\d\d|逾期|全天)/;
    // Each document makes its own promise, so a round reads the start of its own page load.
    window.firstRow = new Promise((resolve) => {
      new MutationObserver((_, observer) => {
        const buttons = [...document.querySelectorAll('[role=button], button')];
        if (!buttons.some((button) => rowNames.test(button.getAttribute('aria-label') ?? ''))) return;
        observer.disconnect();
        // The change is seen before it is drawn; the time is taken at the next frame, counted from
        // the start of this page's load.
        requestAnimationFrame(() => resolve(performance.now()));
      }).observe(document, { childList: true, subtree: true });
    });
  });
  const page = await context.newPage();
  await page.goto(service.address);
  await signUp(page, service.inviteCode);
  await page.getByRole('tab', { name: '日程' }).click();
  // The seeded schedule must have arrived before `fillAccount` reloads the page.
  await rows(page).first().waitFor({ timeout: 60_000 });
  await fillAccount(page);
  await chatAtLength(page);
  for (let index = 0; index < ROUNDS; index++) await round(page);
  // Each pass picks another category than the one before, so the items really change again.
  for (const category of ['会议', '个人', '会议']) await manageMany(page, category);
  const session = await context.newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  isSlow = true;
  for (let index = 0; index < ROUNDS; index++) await round(page);
} finally {
  // The browser goes first, as it uses both the service and the profile folder.
  await context.close();
  await service.stop();
  rmSync(profile, { recursive: true, force: true });
}

function print(title: string, table: typeof blocked): void {
  console.log(title);
  for (const [name, { aim, times }] of table) {
    const figures = times.map((time) => time.toFixed(0).padStart(6)).join('');
    // One round above the aim is enough for the mark.
    const over = Math.max(...times) > aim ? '  << over' : '';
    console.log(`${figures}  aim ${String(aim).padEnd(4)}  ${name}${over}`);
  }
}

print('longest block in ms, of each round (0 is under 50)', blocked);
print(`\nthe same with a processor ${SLOWDOWN} times slower`, slowPhone);
