import { spawn } from 'node:child_process';
import { buildForBrowser } from './browserBuild.mjs';
import { installPackages } from './packages.mjs';
import { requireNode, root } from './steps.mjs';

requireNode();
await installPackages();
await buildForBrowser();

const service = spawn(process.execPath, ['--import', 'tsx', 'service/main.ts'], {
  cwd: root,
  stdio: 'inherit',
});
// Ctrl-C reaches the service by itself; this process only waits for its end.
process.on('SIGINT', () => undefined);
process.on('SIGTERM', () => service.kill('SIGTERM'));
service.on('close', (code) => process.exit(code ?? 1));
