import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { chromium } from 'playwright-core';
import { root } from './steps.mjs';

// Draws the pictures that Android makes its own from: the mark alone, on nothing. Run it when the brand changes.
const folder = join(root, 'assets/brand');
const [mark] = /<g .*<\/g>/s.exec(await readFile(join(folder, 'zolvi-icon.svg'), 'utf8'));

const pictures = [
  // Launchers cut the outer third away, each in its own shape.
  { file: 'android-launcher.png', size: 1024, scale: 2 / 3, color: '#FFF8F3' },
  // In the status bar the mark fills its place.
  { file: 'android-status-bar.png', size: 96, scale: 1.75, color: '#FFFFFF' },
];

const browser = await chromium.launch({ executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium' });
for (const { file, size, scale, color } of pictures) {
  const page = await browser.newPage({ viewport: { width: size, height: size } });
  await page.setContent(`<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 512 512" style="position: fixed; inset: 0">
    <g transform="translate(256 256) scale(${scale}) translate(-256 -256)">${mark.replaceAll('#FFF8F3', color)}</g>
  </svg>`);
  await page.screenshot({ path: join(folder, file), omitBackground: true });
}
await browser.close();
