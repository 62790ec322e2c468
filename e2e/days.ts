import type { Page } from 'playwright-core';
import { press } from './signUp';

/** A photo as a phone takes it, drawn by the browser. */
async function photo(page: Page): Promise<Buffer> {
  const base64 = await page.evaluate(async () => {
    const canvas = document.createElement('canvas');
    canvas.width = 4000;
    canvas.height = 3000;
    const context = canvas.getContext('2d');
    for (let x = 0; context && x < 4000; x += 100) {
      context.fillStyle = `hsl(${x / 12} 60% 60%)`;
      context.fillRect(x, 0, 100, 3000);
    }
    return canvas.toDataURL('image/jpeg').split(',')[1] ?? '';
  });
  return Buffer.from(base64, 'base64');
}

/** A day in the list. */
export const card = (page: Page, title: string) =>
  page.getByRole('button', { name: new RegExp(`^${title}，`) });

export const openDays = async (page: Page): Promise<void> => {
  await page.goto(new URL('/days', page.url()).href);
  await page.getByText('有哪些值得期待的日子？').waitFor();
};

/** Makes a day and comes back to the list. */
export async function addDay(
  page: Page,
  template: string,
  title: string,
  more?: () => Promise<void>,
): Promise<void> {
  await press(page, '新建 Day');
  await press(page, template);
  await page.getByLabel('标题').fill(title);
  await more?.();
  await press(page, '保存');
  await page.getByRole('heading', { name: '详情' }).waitFor();
  await press(page, '返回');
  await card(page, title).waitFor();
}

/** Gives the day in the open form a photo, cut and blurred. */
export async function choosePhoto(page: Page): Promise<void> {
  const file = { name: 'sea.jpg', mimeType: 'image/jpeg', buffer: await photo(page) };
  await press(page, '样式');
  const chooser = page.waitForEvent('filechooser');
  await press(page, '照片');
  await (await chooser).setFiles(file);
  await press(page, '裁剪照片');
  await page.getByRole('slider', { name: '缩放' }).fill('2');
  await press(page, '应用');
  await press(page, '照片效果');
  await page.getByRole('slider', { name: '模糊程度' }).fill('5');
  await press(page, '应用');
}
