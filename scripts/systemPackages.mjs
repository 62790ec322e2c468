import { run, step, stopWith } from './steps.mjs';

const has = async (command, args) => (await run(command, args)).code === 0;

/** What the tests need of the system's packages: Maven with Java, and Chromium with Chinese glyphs. */
export async function installSystemPackages() {
  const missing = [];
  if (!(await has('which', ['mvn']))) missing.push('maven');
  if (!(await has('which', ['chromium']))) missing.push('chromium');
  const chineseFonts = await run('fc-list', [':lang=zh-cn']);
  if (chineseFonts.code !== 0 || !chineseFonts.output.trim()) missing.push('fonts-noto-cjk');
  if (missing.length === 0) return;
  const names = missing.join(' ');
  if (process.getuid?.() !== 0 || !(await has('which', ['apt-get']))) {
    stopWith(`Missing for the tests: ${names}. Install with: sudo apt-get install ${names}`);
  }
  await step(`Installing ${names}`, async () => {
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    const update = await run('apt-get', ['update'], { env });
    return update.code === 0
      ? run('apt-get', ['install', '-y', '--no-install-recommends', ...missing], { env })
      : update;
  });
}
