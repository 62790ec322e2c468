import { expect, it } from 'vitest';
import { phoneSize, startApp, wideSize } from './app';
import { person, press, signUp } from './signUp';

const app = startApp();

it.each([
  [phoneSize, '13800000000'],
  [wideSize, '13900000000'],
])('opens with its tabs in a window of $width × $height', async (size, phone) => {
  const failures: string[] = [];
  const page = await app.open({ size });
  page.on('pageerror', (error) => failures.push(error.message));
  await signUp(page, app.service.inviteCode, { ...person, phone });
  const tabs = page.getByRole('tab');
  const names = await tabs.evaluateAll((all) => all.map((tab) => tab.getAttribute('aria-label')));
  expect(names).toEqual(['任务', '日程', '客户', '我的']);
  await page.getByRole('tab', { name: '日程' }).click();
  await page.waitForURL('**/schedule');
  await page.reload();
  await page.getByRole('tab', { name: '日程', selected: true }).waitFor();
  expect(failures).toEqual([]);
});

it('offers a newer version, and not again once it was put off', async () => {
  const page = await app.open();
  const release = {
    versionCode: 1000,
    version: '9.0.0',
    url: 'https://example.com/app.apk',
    publishedAt: '2026-12-01T00:00:00Z',
  };
  await page.route('**/app/latest', (route) => route.fulfill({ json: release }));
  await page.reload();
  const offer = page.getByRole('dialog', { name: '有新版本' });
  await offer.waitFor();
  await press(page, '稍后');
  await offer.waitFor({ state: 'detached' });
  const answer = page.waitForResponse('**/app/latest');
  await page.reload();
  await answer;
  await page.waitForTimeout(500);
  expect(await offer.count()).toBe(0);
});
