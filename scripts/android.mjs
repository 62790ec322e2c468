import { spawn, spawnSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import { homedir } from 'node:os';
import { join, resolve } from 'node:path';
import { installPackages } from './packages.mjs';
import { startService } from './service.mjs';
import { requireNode, root, run, step, stopWith } from './steps.mjs';

requireNode();
const options = process.argv.slice(2);
if (options.some((option) => /release$/i.test(option))) {
  const needed = [
    'EXPO_PUBLIC_SERVICE_HOST',
    'WRENFOLD_KEYSTORE',
    'WRENFOLD_KEYSTORE_PASSWORD',
    'WRENFOLD_KEY_ALIAS',
  ];
  const missing = needed.filter((name) => !process.env[name]);
  if (missing.length > 0) stopWith(`A release needs ${missing.join(', ')}: see README.md.`);
  const keystore = resolve(root, process.env.WRENFOLD_KEYSTORE);
  if (!existsSync(keystore)) stopWith(`WRENFOLD_KEYSTORE names no file: ${keystore}`);
}
const places = [process.env.ANDROID_HOME, process.env.ANDROID_SDK_ROOT, join(homedir(), 'Android/Sdk')];
const adbOf = (sdk) => join(sdk, 'platform-tools/adb');
const sdk = places.find((place) => place && existsSync(adbOf(place)));
if (!sdk) stopWith('The Android SDK is missing. Install it and set ANDROID_HOME to its folder.');

const adb = (...args) => spawnSync(adbOf(sdk), args, { encoding: 'utf8' }).stdout;
const phones = [...adb('devices').matchAll(/^(\S+)\tdevice$/gm)].map(([, serial]) => serial);
if (phones.length === 0) stopWith('No phone is connected that allows USB debugging.');
await installPackages();
// A project that an earlier build left behind would lack what was added to the app since.
await step('Preparing the Android project', () =>
  run('npx', ['expo', 'prebuild', '-p', 'android', '--no-install']),
);

// The app asks its own phone at this port, which passes it on to the service here.
const service = process.env.EXPO_PUBLIC_SERVICE_HOST ? undefined : startService();
if (service) {
  for (const phone of phones) adb('-s', phone, 'reverse', 'tcp:8090', `tcp:${process.env.PORT || 8090}`);
}
const app = spawn('node_modules/.bin/expo', ['run:android', ...options], {
  cwd: root,
  stdio: 'inherit',
  env: { ...process.env, ANDROID_HOME: sdk },
});

// Ctrl-C reaches both by itself. Neither is of use without the other.
process.on('SIGINT', () => undefined);
service?.on('close', () => app.kill());
app.on('close', (code) => {
  service?.kill();
  process.exit(code ?? 1);
});
