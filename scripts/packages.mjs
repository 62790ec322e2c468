import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { root, run, step } from './steps.mjs';

const readLock = async (path) => {
  try {
    return JSON.parse(await readFile(join(root, path), 'utf8')).packages;
  } catch {
    return {};
  }
};

/** Whether every package that the lock names is there in its version; optional ones may suit another system. */
async function packagesAreInstalled() {
  const [wanted, installed] = await Promise.all([
    readLock('package-lock.json'),
    readLock('node_modules/.package-lock.json'),
  ]);
  return Object.entries(wanted).every(
    ([path, { version, optional, devOptional, peer }]) =>
      path === '' || optional || devOptional || peer || installed[path]?.version === version,
  );
}

/** Installs what the lock names where something of it is missing. */
export async function installPackages() {
  if (await packagesAreInstalled()) return;
  await step('Installing packages', () => run('npm', ['ci', '--no-progress'], { env: process.env }));
}
