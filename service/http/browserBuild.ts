import type { Stats } from 'node:fs';
import { readFile, stat } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, join, normalize, sep } from 'node:path';
import { acceptedEncoding, createCompressedFiles } from './compressedFiles';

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

/** Pictures and sounds are compressed by themselves. */
const COMPRESSED = new Set(['.css', '.html', '.js', '.json', '.svg', '.ttf', '.wasm']);

/** Built files that carry a hash of their content in their names. */
const HASHED = /[.-][0-9a-f]{32}(@\dx)?\.\w+$/;

interface BuiltFile {
  path: string;
  stats: Stats;
}

const readStats = async (path: string): Promise<BuiltFile | undefined> => {
  const stats = await stat(path).catch(() => undefined); // such a file is missing, whatever the reason
  return stats?.isFile() ? { path, stats } : undefined;
};

/** The built file that a path names; every address of the app itself is served by its one page. */
const findFile = (folder: string, path: string): Promise<BuiltFile | undefined> => {
  const named = normalize(join(folder, path));
  const isNamed = named.startsWith(folder + sep) && extname(named) !== '';
  return readStats(isNamed ? named : join(folder, 'index.html'));
};

/** Serves the app's browser build from a folder. */
export function createBrowserBuild(folder: string) {
  const compressedFile = createCompressedFiles();
  return async (path: string, request: IncomingMessage, response: ServerResponse): Promise<void> => {
    const file = await findFile(folder, path);
    if (!file) {
      response.writeHead(404, { 'content-type': 'text/plain; charset=utf-8' }).end('Not found');
      return;
    }
    const ending = extname(file.path);
    const encoding = COMPRESSED.has(ending)
      ? acceptedEncoding(request.headers['accept-encoding']?.toString())
      : undefined;
    const bytes = encoding
      ? await compressedFile(file.path, file.stats.mtimeMs, encoding)
      : await readFile(file.path);
    response.writeHead(200, {
      'content-type': TYPES[ending] ?? 'application/octet-stream',
      'content-length': bytes.length,
      ...(encoding && { 'content-encoding': encoding }),
      vary: 'accept-encoding',
      'cache-control': HASHED.test(file.path) ? 'public, max-age=31536000, immutable' : 'no-cache',
    });
    response.end(bytes);
  };
}
