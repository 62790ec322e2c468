import { spawn } from 'node:child_process';
import { root } from './steps.mjs';

/** Starts the local service, which prints its address and an invite code. */
export const startService = () =>
  spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], { cwd: root, stdio: 'inherit' });
