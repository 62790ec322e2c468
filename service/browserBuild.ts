import { readFile, stat } from 'node:fs/promises';
import type { ServerResponse } from 'node:http';
import { extname, join, normalize, sep } from 'node:path';

const TYPES: Record<string, string> = {
  '.css': 'text/css; charset=utf-8',
  '.html': 'text/html; charset=utf-8',
  '.ico': 'image/x-icon',
  '.jpg': 'image/jpeg',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.m4a': 'audio/mp4',
  '.mp3': 'audio/mpeg',
  '.png': 'image/png',
  '.svg': 'image/svg+xml',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
  '.wav': 'audio/wav',
  '.webp': 'image/webp',
  '.woff2': 'font/woff2',
};

const isFile = (path: string): Promise<boolean> =>
  stat(path).then(
    (entry) => entry.isFile(),
    () => false,
  );

/** The built file that a path names; every address of the app itself is served by its one page. */
async function fileFor(folder: string, path: string): Promise<string | undefined> {
  const named = normalize(join(folder, path));
  const inside = named.startsWith(folder + sep);
  if (inside && extname(named) !== '') return (await isFile(named)) ? named : undefined;
  const page = join(folder, 'index.html');
  return (await isFile(page)) ? page : undefined;
}

/** Serves the app's browser build from a folder. */
export async function serveBrowserBuild(
  folder: string,
  path: string,
  response: ServerResponse,
): Promise<void> {
  const file = await fileFor(folder, path);
  if (!file) {
    response.writeHead(404, { 'content-type': 'text/plain; charset=utf-8' }).end('Not found');
    return;
  }
  // The names of built files change with their content, but for the page that names them.
  const keep = path.startsWith('/_expo/') || path.startsWith('/assets/');
  response.writeHead(200, {
    'content-type': TYPES[extname(file)] ?? 'application/octet-stream',
    'cache-control': keep ? 'public, max-age=31536000, immutable' : 'no-cache',
  });
  response.end(await readFile(file));
}
