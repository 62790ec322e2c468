import { execFileSync, spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { expect, it } from 'vitest';

const root = fileURLToPath(new URL('..', import.meta.url));

it('the generated Android project has the right name, scheme, permissions, alarms and no backups', {
  timeout: 180_000,
}, () => {
  // A copy, since generating writes into the project's own files.
  const copy = mkdtempSync(join(tmpdir(), 'wrenfold-android-'));
  try {
    for (const file of [
      'package.json',
      'app.config.ts',
      'tsconfig.json',
      'assets',
      'modules',
      'scripts/withoutBackup.ts',
      'scripts/withReleaseKey.ts',
    ]) {
      cpSync(join(root, file), join(copy, file), { recursive: true });
    }
    mkdirSync(join(copy, 'src/routes'), { recursive: true });
    symlinkSync(join(root, 'node_modules'), join(copy, 'node_modules'));
    const npx = (...command: string[]): string =>
      execFileSync('npx', command, {
        cwd: copy,
        env: { ...process.env, CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1' },
        encoding: 'utf8',
        stdio: 'pipe',
      });
    npx('expo', 'prebuild', '-p', 'android', '--no-install');
    const main = join(copy, 'android/app/src/main');
    const manifest = readFileSync(join(main, 'AndroidManifest.xml'), 'utf8');
    const asked = [
      ...manifest.matchAll(/<uses-permission android:name="android\.permission\.(\w+)"([^>]*)>/g),
    ]
      .filter(([, , rest]) => !rest?.includes('remove'))
      .map(([, name]) => name);
    expect(readFileSync(join(main, 'res/values/strings.xml'), 'utf8')).toContain('>Zolvi<');
    expect(manifest).toContain('android:scheme="zolvi"');
    expect(asked).toEqual(
      expect.arrayContaining(['POST_NOTIFICATIONS', 'SCHEDULE_EXACT_ALARM', 'RECORD_AUDIO', 'CAMERA']),
    );
    expect(asked).not.toContain('SYSTEM_ALERT_WINDOW');
    expect(manifest).toContain('android:allowBackup="false"');
    const [, rules] = manifest.match(/android:dataExtractionRules="@xml\/(\w+)"/) ?? [];
    const copied = readFileSync(join(main, `res/xml/${rules}.xml`), 'utf8').split('<device-transfer>')[1];
    expect(copied).toContain('<exclude domain="database" path="."/>');

    // The last word on who signs a release.
    const build = readFileSync(join(copy, 'android/app/build.gradle'), 'utf8');
    const signed = build.slice(build.lastIndexOf('signingConfigs {'));
    expect(signed).toMatch(
      /release \{[^}]*WRENFOLD_KEYSTORE[^}]*\}\s*\}\s*buildTypes\.release\.signingConfig = signingConfigs\.release/,
    );

    // Without the module the app would be built all the same, and every alarm come as a notification.
    expect(npx('expo-modules-autolinking', 'resolve', '-p', 'android', '--json')).toContain(
      'com.wrenfold.reminders.ZolviRemindersModule',
    );
    const application = readFileSync(join(main, 'java/com/wrenfold/app/MainApplication.kt'), 'utf8');
    for (const callback of ['onCreate()', 'onConfigurationChanged(newConfig)']) {
      const [, next] = application.split(`super.${callback}\n`);
      expect(next?.split('\n')[1]).toBe('    if (com.wrenfold.reminders.isRingProcess()) return');
    }
  } finally {
    rmSync(copy, { recursive: true });
  }
});

it('builds no release without a key of its own', () => {
  const { WRENFOLD_KEYSTORE: _, ...others } = process.env;
  const { status, stderr } = spawnSync('node', ['scripts/android.mjs', '--variant', 'release'], {
    cwd: root,
    env: { ...others, EXPO_PUBLIC_SERVICE_HOST: 'https://wrenfold.example' },
    encoding: 'utf8',
  });
  expect([status, stderr]).toEqual([1, expect.stringContaining('WRENFOLD_KEYSTORE')]);
});
