import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { openServiceDatabase } from './database/database';
import { createService } from './http/server';

export interface Reply {
  status: number;
  body: unknown;
}

/** A running service over a new database, and people who call it as the app does. */
export async function startTestService() {
  const folder = mkdtempSync(join(tmpdir(), 'wrenfold-service-'));
  writeFileSync(join(folder, 'index.html'), '<title>app</title>');
  const database = openServiceDatabase(join(folder, 'service.db'));
  const server = createService(database, folder);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  const bound = server.address();
  const address = `http://127.0.0.1:${typeof bound === 'object' && bound ? bound.port : 0}`;

  /** A phone with a cookie of its own. */
  const newPhone = () => {
    let cookie = '';
    return async (method: string, path: string, body?: unknown): Promise<Reply> => {
      const response = await fetch(`${address}/api${path}`, {
        method,
        headers: { cookie, origin: 'zolvi://' },
        body: body === undefined ? undefined : JSON.stringify(body),
      });
      cookie = response.headers.get('set-cookie')?.split(';')[0] ?? cookie;
      const text = await response.text();
      return { status: response.status, body: text && JSON.parse(text) };
    };
  };

  const stop = async (): Promise<void> => {
    const closed = new Promise((resolve) => server.close(resolve));
    server.closeAllConnections();
    await closed;
    database.close();
    rmSync(folder, { recursive: true });
  };
  return { address, database, folder, newPhone, stop };
}

export type TestService = Awaited<ReturnType<typeof startTestService>>;
