import { type ChildProcess, spawn } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, type BrowserContext, chromium } from 'playwright-core';

export interface Service {
  address: string;
  inviteCode: string;
  stop(): Promise<void>;
}

/** A service of its own on a free port, with an empty database. */
export async function startService(): Promise<Service> {
  const data = mkdtempSync(join(tmpdir(), 'wrenfold-e2e-'));
  const child: ChildProcess = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], {
    env: { ...process.env, PORT: '0', WRENFOLD_DATA: data },
    stdio: ['ignore', 'pipe', 'inherit'],
  });
  const ended = new Promise<void>((resolve) => child.once('close', () => resolve()));
  const [address, inviteCode] = await new Promise<[string, string]>((resolve, reject) => {
    let output = '';
    child.stdout?.on('data', (chunk) => {
      output += chunk;
      const started = /(http:\S+)[\s\S]*invite code (\w+)/.exec(output);
      if (started?.[1] && started[2]) resolve([started[1], started[2]]);
    });
    ended.then(() => reject(new Error(`The service ended at its start: ${output}`)));
  });
  return {
    address,
    inviteCode,
    async stop() {
      child.kill('SIGTERM');
      await ended;
      rmSync(data, { recursive: true, force: true });
    },
  };
}

const browserSettings = {
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--disable-background-networking', '--disable-component-update', '--disable-sync', '--disable-quic'],
};

export const launchBrowser = (): Promise<Browser> => chromium.launch(browserSettings);

/** A browser as its owner has it: what it keeps lies in a folder, not in memory. */
export const launchProfile = (
  folder: string,
  options: Parameters<typeof chromium.launchPersistentContext>[1],
): Promise<BrowserContext> => chromium.launchPersistentContext(folder, { ...browserSettings, ...options });
