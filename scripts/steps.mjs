import { spawn } from 'node:child_process';
import { constants } from 'node:os';
import { fileURLToPath } from 'node:url';

export const root = fileURLToPath(new URL('..', import.meta.url));

/** Expo asks no questions, reaches no network and sends nothing. */
export const quietEnvironment = { ...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' };

export const stopWith = (line) => {
  console.error(line);
  process.exit(1);
};

export function requireNode() {
  const [major, minor] = process.versions.node.split('.').map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    stopWith(`Node ${process.versions.node} is too old. Install Node 20.19 or newer: https://nodejs.org`);
  }
}

/** The signal that ended a program; a shell between them tells it by a code of 128 and more. */
const signalOf = (code, signal) =>
  signal ?? Object.entries(constants.signals).find(([, number]) => code === 128 + number)?.[0];

/** Runs a program to its end; resolves with its exit code and everything it printed. */
export const run = (command, args, { env = quietEnvironment } = {}) =>
  new Promise((resolve) => {
    const child = spawn(command, args, { cwd: root, env, stdio: ['ignore', 'pipe', 'pipe'] });
    let output = '';
    const keep = (chunk) => {
      output += chunk;
    };
    child.stdout.on('data', keep);
    child.stderr.on('data', keep);
    child.on('error', (error) => resolve({ code: 1, output: `${output}${error.message}\n` }));
    child.on('close', (code, signal) => {
      const name = signalOf(code, signal);
      resolve({ code: code ?? 1, output: name ? `${output}Ended by ${name}\n` : output });
    });
  });

/** Does one step with a line that says what it is and how long it took; a failed step shows its output and ends all. */
export async function step(name, work) {
  const begun = Date.now();
  const seconds = () => `${((Date.now() - begun) / 1000).toFixed(1)} s`;
  process.stdout.write(`${name} … `);
  const ticking =
    process.stdout.isTTY && setInterval(() => process.stdout.write(`\r${name} … ${seconds()} `), 1000);
  const { code, output, note = '' } = await work();
  clearInterval(ticking);
  if (process.stdout.isTTY) process.stdout.write(`\r${name} … `);
  if (code === 0) {
    console.log(`${note || 'done'} (${seconds()})`);
    return output;
  }
  console.log(`failed (${seconds()})\n`);
  console.error(output);
  return stopWith(`Stopped at: ${name}`);
}
