import { mkdirSync } from 'node:fs';
import { join } from 'node:path';
import type { Browser, CDPSession, Page } from 'playwright-core';
import { afterAll, beforeAll, onTestFinished } from 'vitest';
import { launchBrowser, type Service, startService } from './service';

const SCREENSHOTS = 'e2e/output';

export const phoneSize = { width: 390, height: 844 };
export const wideSize = { width: 1280, height: 800 };

export interface App {
  service: Service;
  /** A new person's phone or window: storage of its own, showing the app. Its clock can stand at an instant. */
  open(options?: { size?: typeof phoneSize; path?: string; at?: string }): Promise<Page>;
}

/** Starts the service and a browser for the tests of a file, and ends them with it. */
export function startApp(): App {
  let browser: Browser;
  const app: App = {
    service: { address: '', inviteCode: '', stop: async () => undefined },
    async open({ size = phoneSize, path = '/', at } = {}) {
      const context = await browser.newContext({
        viewport: size,
        hasTouch: size === phoneSize,
        isMobile: size === phoneSize,
        locale: 'zh-CN',
        timezoneId: 'Asia/Shanghai',
      });
      const page = await context.newPage();
      if (at) await page.clock.setFixedTime(at);
      onTestFinished(async ({ task }) => {
        if (task.result?.state === 'fail') {
          mkdirSync(SCREENSHOTS, { recursive: true });
          await page.screenshot({ path: join(SCREENSHOTS, `${task.name.replace(/\W+/g, '-')}.png`) });
        }
        // An open page goes on working, and slows down the next tests.
        await context.close();
      });
      await page.goto(new URL(path, app.service.address).href);
      return page;
    },
  };
  beforeAll(async () => {
    [app.service, browser] = await Promise.all([startService(), launchBrowser()]);
  });
  afterAll(async () => {
    await browser.close();
    await app.service.stop();
  });
  return app;
}

interface Point {
  x: number;
  y: number;
}

const touch = (session: CDPSession, type: 'touchStart' | 'touchMove' | 'touchEnd', points: Point[]) =>
  session.send('Input.dispatchTouchEvent', { type, touchPoints: points });

/** Drags one finger from a point to another, as fast as the milliseconds say. */
export async function drag(page: Page, from: Point, to: Point, milliseconds = 200): Promise<void> {
  // A page that is still drawing would take the whole drag as a single move.
  await page.evaluate(() => new Promise<void>((resolve) => requestIdleCallback(() => resolve())));
  const session = await page.context().newCDPSession(page);
  const steps = Math.max(2, Math.round(milliseconds / 16));
  await touch(session, 'touchStart', [from]);
  for (let step = 1; step <= steps; step++) {
    const part = step / steps;
    // Not awaited: the page's answer takes longer than a finger needs for the next move.
    void touch(session, 'touchMove', [
      { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part },
    ]);
    await page.waitForTimeout(16);
  }
  await touch(session, 'touchEnd', []);
  await session.detach();
}
