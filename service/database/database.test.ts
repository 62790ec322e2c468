import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { openInvite } from '../accounts/invites';
import { createUser, deleteUser } from '../accounts/users';
import { openServiceDatabase } from './database';

/** More of them, such as `KILLS=200`, look harder. */
const KILLS = Number(process.env.KILLS ?? 5);

let folder: string;
let path: string;
beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'wrenfold-database-'));
  path = join(folder, 'service.db');
});
afterEach(() => rmSync(folder, { recursive: true }));

/** Starts a process that writes without end; resolves once it has told what it found and written a little more. */
async function startWriter(): Promise<{ child: ChildProcess; lines: string[]; ended: Promise<unknown> }> {
  const child = spawn(
    process.execPath,
    ['--import', 'tsx', join(import.meta.dirname, 'killedWriter.ts'), path],
    {
      stdio: ['ignore', 'pipe', 'inherit'],
    },
  );
  const ended = new Promise((resolve) => child.once('close', resolve));
  const lines: string[] = [];
  let output = '';
  await new Promise<void>((resolve, reject) => {
    ended.then(() => reject(new Error('The writer could not start.')));
    child.stdout.on('data', (chunk) => {
      const parts = `${output}${chunk}`.split('\n');
      output = parts.pop() ?? '';
      lines.push(...parts);
      if (lines.length > 2) resolve();
    });
  });
  return { child, lines, ended };
}

it('loses and damages nothing when its process is killed in the middle of writing, and opens again at once', async () => {
  let kept = 0;
  for (let kill = 0; kill < KILLS; kill++) {
    const { child, lines, ended } = await startWriter();
    await new Promise((resolve) => setTimeout(resolve, Math.random() * 50));
    child.kill('SIGKILL');
    const found = JSON.parse(lines[0] ?? '');
    expect(found).toMatchObject({ check: 'ok', isWhole: true });
    expect(found.found).toBeGreaterThanOrEqual(kept);
    await ended;
    kept = Number(lines.at(-1));
  }
  openServiceDatabase(path).close();
}, 600_000);

it('belongs to one process at a time', async () => {
  const { child, ended } = await startWriter();
  expect(() => openServiceDatabase(path)).toThrow(`Another service uses it: process ${child.pid}.`);
  child.kill('SIGKILL');
  await ended;
  const database = openServiceDatabase(path);
  expect(() => openServiceDatabase(path)).toThrow('Another service uses it');
  database.close();
  openServiceDatabase(path).close();
  expect(readdirSync(folder)).toEqual(['service.db']);
});

it('keeps its data and its open invite for the next start', () => {
  const now = new Date();
  const database = openServiceDatabase(path);
  const code = openInvite(database, now);
  database.close();
  const again = openServiceDatabase(path);
  expect(openInvite(again, now)).toBe(code);
  again.close();
});

it('never touches a file that is not its own', () => {
  writeFileSync(path, 'These are my notes. '.repeat(100));
  expect(() => openServiceDatabase(path)).toThrow();
  expect(readFileSync(path, 'utf8')).toContain('These are my notes. ');
});

it('keeps no trace of a deleted user, and a text whole or not at all', () => {
  const database = openServiceDatabase(path);
  const now = new Date();
  const user = { name: '林晓雨', phoneNumber: '13812345678' };
  const userId = database.transaction(() => createUser(database, user, now));
  database.run('INSERT INTO sign_in_failures VALUES (?, ?)', user.phoneNumber, now.toISOString());
  const files = () => ['', '-wal'].map((ending) => readFileSync(path + ending, 'latin1'));
  expect(files().join()).toContain(user.phoneNumber);
  database.transaction(() => deleteUser(database, userId));
  expect(files().join()).not.toContain(user.phoneNumber);
  expect(() => createUser(database, { name: 'a\0b' }, now)).toThrow('INVALID_INPUT');
  database.close();
});
