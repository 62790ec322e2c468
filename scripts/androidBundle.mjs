import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from './steps.mjs';

// Builds the app's code as a release for phones does: plain JavaScript, which the compiler of the phone's engine turns
// into bytecode. Here that only has to succeed, so it doesn't optimise.
const BUILD = 'build/android-bundle';
const COMPILERS = { darwin: 'osx-bin', linux: 'linux64-bin' };

const run = (command, args) => {
  const { status } = spawnSync(command, args, { cwd: root, stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
};

run('npx', ['expo', 'export', '-p', 'android', '--no-minify', '--no-bytecode', '--output-dir', BUILD]);
const { fileMetadata } = JSON.parse(readFileSync(join(root, BUILD, 'metadata.json'), 'utf8'));
const compiler = join(root, 'node_modules/hermes-compiler/hermesc', COMPILERS[process.platform], 'hermesc');
run(compiler, [
  '-w',
  '-O0',
  '-emit-binary',
  '-out',
  `${BUILD}/app.hbc`,
  join(BUILD, fileMetadata.android.bundle),
]);
