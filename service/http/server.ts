import { createServer, type Server, type ServerResponse } from 'node:http';
import { allCalls } from '../allCalls';
import type { ModelServer } from '../assistant/model/modelServer';
import { createAnswers, type ServiceReply } from '../calls/answerRequest';
import type { ServiceDatabase } from '../database/database';
import { SHARE_FONT_PATH, serveShareFont } from '../shareFonts';
import { createBrowserBuild } from './browserBuild';
import { readJson } from './readJson';

function sendReply(response: ServerResponse, { status, headers, body }: ServiceReply): void {
  const sent = { ...headers, 'cache-control': 'no-store' };
  if (body === undefined) response.writeHead(status, sent).end();
  else {
    response
      .writeHead(status, { ...sent, 'content-type': 'application/json; charset=utf-8' })
      .end(JSON.stringify(body));
  }
}

/** The service: the API, and the app's browser build from the same origin. */
export function createService(
  database: ServiceDatabase,
  browserBuild: string,
  modelServer?: ModelServer,
): Server {
  const answer = createAnswers(allCalls({ modelServer }).calls, database);
  const serveBrowserBuild = createBrowserBuild(browserBuild);
  return createServer((request, response) => {
    const { method = '', url: path = '/', headers } = request;
    // No other page may frame the app and lead its user's clicks.
    response.setHeader('x-frame-options', 'DENY');
    const handle = async (): Promise<void> => {
      // Joined and not resolved: a path of "//" would be read as the name of a host.
      const { pathname } = new URL(`http://localhost${path}`);
      if (pathname.startsWith('/api/')) {
        const readBody = (mostBytes: number) => readJson(request, mostBytes);
        sendReply(response, await answer({ method, path, headers, readBody }));
      } else if (pathname.startsWith(SHARE_FONT_PATH)) await serveShareFont(pathname, response);
      else await serveBrowserBuild(pathname, request, response);
    };
    handle().catch((error) => {
      console.error(error);
      response.destroy();
    });
  });
}
