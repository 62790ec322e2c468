import { expect, it } from 'vitest';
import { phoneSize, startApp, wideSize } from './app';

const app = startApp();

it.each([phoneSize, wideSize])('opens in a window of $width × $height', async (size) => {
  const page = await app.open({ size });
  const failures: string[] = [];
  page.on('pageerror', (error) => failures.push(error.message));
  await page.getByRole('heading', { name: 'Zolvi' }).waitFor();
  expect(failures).toEqual([]);
});
