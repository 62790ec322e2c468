import type { Page } from 'playwright-core';
import { expect } from 'vitest';
import { type App, phoneSize } from './app';
import { person, press, signUp } from './signUp';

/** Shows the empty schedule of a new account on a Wednesday morning. */
export async function openSchedule(app: App, phone: string, size = phoneSize): Promise<Page> {
  const page = await app.open({ at: '2027-03-10T10:00:00+08:00', size });
  await signUp(page, app.service.inviteCode, { ...person, phone });
  await page.getByRole('tab', { name: '日程' }).click();
  // Until the schedule is loaded it takes nothing new.
  await page.getByText('暂无日程').first().waitFor();
  return page;
}

/** Shows a day that is in the strip, such as "3月12日". */
export const chooseDay = (page: Page, day: string): Promise<void> =>
  page.getByRole('button', { name: `选择${day}` }).click();

/** Opens the item whose row begins with a text. */
export const openItem = (page: Page, row: string): Promise<void> =>
  page.getByRole('button', { name: new RegExp(`^${row}`) }).click();

/** Waits for the message that tells what was done. */
export const told = (page: Page, message: string): Promise<void> =>
  page.getByText(message, { exact: true }).last().waitFor();

/** Waits until a day of the strip lists exactly these items. */
export async function expectDay(page: Page, day: string, rows: string[]): Promise<void> {
  await chooseDay(page, day);
  const items = page.getByRole('button', { name: /，\d\d:\d\d/ });
  const names = () => items.evaluateAll((all) => all.map((row) => row.getAttribute('aria-label')));
  await expect.poll(names, { message: day }).toEqual(rows);
}

export async function setTime(page: Page, label: string, time: string): Promise<void> {
  const [hour = '', minute = ''] = time.split(':');
  await page.getByRole('button', { name: `${label}，` }).click();
  await page.getByLabel('小时', { exact: true }).selectOption(hour);
  await page.getByLabel('分钟', { exact: true }).selectOption(minute);
  await press(page, '完成');
}

interface NewItem {
  type: '事件' | '提醒';
  title: string;
  time: string;
  /** What else is filled in before the item is saved. */
  more?: () => Promise<void>;
}

/** Adds an item to the day that the schedule shows. */
export async function addItem(page: Page, { type, title, time, more }: NewItem): Promise<void> {
  await press(page, '新建日程');
  await page.getByText('手动添加').click();
  await page.getByLabel('标题').fill(title);
  await press(page, type);
  await setTime(page, type === '事件' ? '开始时间' : '时间', time);
  await more?.();
  await press(page, `保存${type}`);
  await told(page, '已保存');
  // That may still have been said of the item before.
  await page
    .getByRole('button', { name: new RegExp(`^${title}，`) })
    .first()
    .waitFor();
}
