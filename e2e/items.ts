import type { Locator, Page } from 'playwright-core';
import { press } from './signUp';

/** The clock of the people in the schedule's tests: a Wednesday morning. */
export const morning = '2027-03-10T10:00:00+08:00';

/** The sheet with a title. */
export const sheet = (page: Page, title: string): Locator => page.getByRole('dialog', { name: title });

export const chooseDay = (page: Page, day: string): Promise<void> =>
  page.getByRole('button', { name: `选择${day}` }).click();

export const openItem = (page: Page, title: string): Promise<void> =>
  page.getByRole('button', { name: title }).click();

/** Waits for a message that tells what was done. */
export const told = (page: Page, message: string): Promise<void> =>
  page.getByText(message, { exact: true }).last().waitFor();

export async function setTime(page: Page, label: string, [hour, minute]: [string, string]): Promise<void> {
  await page.getByRole('button', { name: `${label}，` }).click();
  await page.getByLabel('小时', { exact: true }).selectOption(hour);
  await page.getByLabel('分钟', { exact: true }).selectOption(minute);
  await press(page, '完成');
}

interface NewItem {
  type: '事件' | '提醒';
  title: string;
  time: [string, string];
  /** What else is filled in before the item is saved. */
  more?: () => Promise<void>;
}

/** Adds an item to the day that the schedule shows. */
export async function addItem(page: Page, { type, title, time, more }: NewItem): Promise<void> {
  await press(page, '新建日程');
  await page.getByText('手动添加').click();
  await page.getByLabel('标题').waitFor();
  await press(page, type);
  await page.getByLabel('标题').fill(title);
  await setTime(page, type === '事件' ? '开始时间' : '时间', time);
  await more?.();
  await press(page, `保存${type}`);
  await told(page, '已保存');
}
