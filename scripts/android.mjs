import { spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join } from 'node:path';
import { installPackages } from './packages.mjs';
import { requireNode, root, stopWith } from './steps.mjs';

requireNode();
const places = [process.env.ANDROID_HOME, process.env.ANDROID_SDK_ROOT, join(homedir(), 'Android/Sdk')];
const sdk = places.find((place) => place && existsSync(place));
if (!sdk) stopWith('The Android SDK is missing. Install it and set ANDROID_HOME to its folder.');
await installPackages();
const { status } = spawnSync('npx', ['expo', 'run:android'], {
  cwd: root,
  stdio: 'inherit',
  env: { ...process.env, ANDROID_HOME: sdk },
});
process.exit(status ?? 1);
