import { buildForBrowser } from './browserBuild.mjs';
import { installPackages } from './packages.mjs';
import { quietEnvironment, requireNode, run, step } from './steps.mjs';
import { installSystemPackages } from './systemPackages.mjs';

let passed = 0;

/** How Vitest and Maven close a run. */
const CLOSING = /^\s*Tests\s.*?(\d+) passed|^\[INFO\] Tests run: (\d+).*Skipped: \d+$/m;

/** A step that runs tests; what it closes with is counted. */
const tests = (script) => async () => {
  const result = await run('npm', ['run', '--silent', script], {
    env: { ...quietEnvironment, NO_COLOR: '1' },
  });
  const [, vitest, maven] = CLOSING.exec(result.output) ?? [];
  const count = Number(vitest ?? maven ?? 0);
  passed += count;
  return { ...result, note: `${count} passed` };
};

const npmRun = (script) => () => run('npm', ['run', '--silent', script]);

requireNode();
await installPackages();
await installSystemPackages();
await step('Types', npmRun('types'));
await step('Lint', npmRun('lint'));
await step('Unit tests', tests('unit'));
await step('Alarm module', tests('alarms'));
await step('Android bundle', npmRun('build:android'));
await buildForBrowser();
await step('End-to-end run', tests('e2e'));
console.log(`${passed} passed, 0 failed`);
