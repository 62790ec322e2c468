import { type ChildProcess, spawn } from 'node:child_process';
import { mkdirSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type BrowserContext, type CDPSession, chromium, type Page } from 'playwright-core';
import { afterAll, beforeAll, onTestFailed } from 'vitest';

const SCREENSHOTS = 'e2e/output';

export const phoneSize = { width: 390, height: 844 };
export const wideSize = { width: 1280, height: 800 };

interface Service {
  address: string;
  inviteCode: string;
  stop(): Promise<void>;
}

/** A service of its own on a free port, with an empty database. */
async function startService(): Promise<Service> {
  const data = mkdtempSync(join(tmpdir(), 'wrenfold-e2e-'));
  const child: ChildProcess = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], {
    env: { ...process.env, PORT: '0', WRENFOLD_DATA: data },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const ended = new Promise<void>((resolve) => child.once('close', () => resolve()));
  const [address, inviteCode] = await new Promise<[string, string]>((resolve, reject) => {
    let output = '';
    child.stdout?.on('data', (chunk) => {
      output += chunk;
      const started = /(http:\S+)[\s\S]*invite code (\w+)/.exec(output);
      if (started?.[1] && started[2]) resolve([started[1], started[2]]);
    });
    ended.then(() => reject(new Error(`The service ended at its start: ${output}`)));
  });
  return {
    address,
    inviteCode,
    async stop() {
      child.kill('SIGTERM');
      await ended;
      rmSync(data, { recursive: true, force: true });
    },
  };
}

export interface App {
  service: Service;
  /** A new person's phone or window: storage of its own, showing the app. */
  open(options?: { size?: typeof phoneSize; path?: string }): Promise<Page>;
}

/** Starts the service and a browser for the tests of a file, and ends them with it. */
export function startApp(): App {
  let browser: Browser;
  const contexts: BrowserContext[] = [];
  const app: App = {
    service: { address: '', inviteCode: '', stop: async () => undefined },
    async open({ size = phoneSize, path = '/' } = {}) {
      const context = await browser.newContext({
        viewport: size,
        hasTouch: size === phoneSize,
        isMobile: size === phoneSize,
        locale: 'zh-CN',
        timezoneId: 'Asia/Shanghai',
      });
      contexts.push(context);
      const page = await context.newPage();
      onTestFailed(async ({ task }) => {
        mkdirSync(SCREENSHOTS, { recursive: true });
        await page.screenshot({ path: join(SCREENSHOTS, `${task.name.replace(/\W+/g, '-')}.png`) });
      });
      await page.goto(new URL(path, app.service.address).href);
      return page;
    },
  };
  beforeAll(async () => {
    [app.service, browser] = await Promise.all([
      startService(),
      chromium.launch({
        executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
        args: [
          '--disable-background-networking',
          '--disable-component-update',
          '--disable-sync',
          '--disable-quic',
        ],
      }),
    ]);
  });
  afterAll(async () => {
    await Promise.all(contexts.map((context) => context.close()));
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
