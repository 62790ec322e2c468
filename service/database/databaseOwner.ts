import { execFileSync } from 'node:child_process';
import { linkSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';

/** When a running process began, as the system tells it; empty for none. Ids are used again, but not at the same time. */
function beginningOf(processId: string): string {
  try {
    if (process.platform === 'win32') return process.kill(Number(processId), 0) ? 'running' : '';
    if (process.platform === 'linux') {
      const status = readFileSync(`/proc/${processId}/stat`, 'utf8');
      const fields = status.slice(status.lastIndexOf(')')).split(' ');
      // A killed process stays listed until whoever started it has taken note.
      return fields[1] === 'Z' ? '' : (fields[20] ?? '');
    }
    return execFileSync('ps', ['-o', 'lstart=', '-p', processId], { encoding: 'utf8' }).trim();
  } catch {
    return ''; // there is no such process
  }
}

/** What a file system call gives, or undefined when it fails for this one reason. */
function unless<R>(reason: 'EEXIST' | 'ENOENT', work: () => R): R | undefined {
  try {
    return work();
  } catch (error) {
    if (error instanceof Error && 'code' in error && error.code === reason) return undefined;
    throw error;
  }
}

/**
 * Makes this process the only one that uses a database, or fails when another does. The owner is known by its process,
 * so that the place of a killed one is free at once. Gives what ends the ownership.
 */
export function ownDatabase(path: string): () => void {
  const file = `${path}.owner`;
  const own = `${file}.${process.pid}`;
  const release = () => rmSync(file, { force: true });
  for (;;) {
    // Linked and not written in place: whoever finds the file finds it whole.
    writeFileSync(own, `${process.pid} ${beginningOf(String(process.pid))}`);
    const isOurs = unless('EEXIST', () => linkSync(own, file) ?? true);
    rmSync(own);
    if (isOurs) return release;

    const owner = unless('ENOENT', () => readFileSync(file, 'utf8')) ?? '';
    const [processId = '', ...beginning] = owner.split(' ');
    if (beginning.join(' ') !== '' && beginningOf(processId) === beginning.join(' ')) {
      throw new Error(`Another service uses it: process ${processId}.`);
    }
    // Moved and looked at again, since another start may have taken the place just now.
    unless('ENOENT', () => renameSync(file, own));
    if (unless('ENOENT', () => readFileSync(own, 'utf8')) !== owner)
      unless('EEXIST', () => linkSync(own, file));
    rmSync(own, { force: true });
  }
}
