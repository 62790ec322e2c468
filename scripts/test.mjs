import { buildForBrowser } from './browserBuild.mjs';
import { installPackages } from './packages.mjs';
import { quietEnvironment, requireNode, run, step } from './steps.mjs';
import { installBrowser } from './systemPackages.mjs';

let passed = 0;

/** A step that runs tests; what it closes with is counted. */
const tests = (script) => async () => {
  const result = await run('npm', ['run', '--silent', script], {
    env: { ...quietEnvironment, NO_COLOR: '1' },
  });
  const count = Number(/^\s*Tests\s.*?(\d+) passed/m.exec(result.output)?.[1] ?? 0);
  passed += count;
  return { ...result, note: `${count} passed` };
};

const npmRun = (script) => () => run('npm', ['run', '--silent', script]);

requireNode();
await installPackages();
await installBrowser();
await step('Types', npmRun('types'));
await step('Lint', npmRun('lint'));
await step('Unit tests', tests('unit'));
await step('Android bundle', npmRun('build:android'));
await buildForBrowser();
await step('End-to-end run', tests('e2e'));
console.log(`${passed} passed, 0 failed`);
