import { createHash } from 'node:crypto';
import { readdir, readFile, writeFile } from 'node:fs/promises';
import { join } from 'node:path';
import { root, run, step } from './steps.mjs';

const MARK = join(root, 'dist/.source');
const SOURCES = [
  'src',
  'assets',
  'public',
  'app.config.ts',
  'metro.config.js',
  'package-lock.json',
  'tsconfig.json',
];

async function filesBelow(path) {
  const entries = await readdir(join(root, path), { recursive: true, withFileTypes: true }).catch(() => null);
  if (!entries) return [join(root, path)];
  return entries.filter((entry) => entry.isFile()).map((entry) => join(entry.parentPath, entry.name));
}

/** A text that changes with anything the browser build is made of. */
async function sourceMark() {
  const files = (await Promise.all(SOURCES.map(filesBelow))).flat().sort();
  const hash = createHash('sha256');
  for (const file of files) {
    if (/\.test\.tsx?$|uniwind-types/.test(file)) continue;
    hash.update(`${file.slice(root.length)}\0`).update(await readFile(file).catch(() => ''));
  }
  return hash.digest('hex');
}

/** Builds the app for the browser, unless the last build was made of the same files. */
export async function buildForBrowser() {
  const mark = await sourceMark();
  if ((await readFile(MARK, 'utf8').catch(() => '')) === mark) return;
  await step('Building the browser app', () =>
    run('npx', ['expo', 'export', '-p', 'web', '--output-dir', 'dist']),
  );
  await writeFile(MARK, mark);
}
