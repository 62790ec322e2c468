import { buildForBrowser } from './browserBuild.mjs';
import { installPackages } from './packages.mjs';
import { startService } from './service.mjs';
import { requireNode } from './steps.mjs';

requireNode();
await installPackages();
await buildForBrowser();

const service = startService();
// Ctrl-C reaches the service by itself; this process only waits for its end.
process.on('SIGINT', () => undefined);
process.on('SIGTERM', () => service.kill('SIGTERM'));
service.on('close', (code) => process.exit(code ?? 1));
