import { expect, it } from 'vitest';
import { phoneSize, startApp, wideSize } from './app';
import { person, signUp } from './signUp';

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
