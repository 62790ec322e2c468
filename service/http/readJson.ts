import type { IncomingMessage } from 'node:http';
import { ServiceError } from '../calls/serviceError';

/** The bytes of a body, or null once there are too many. */
async function readBytes(request: IncomingMessage, mostBytes: number): Promise<Buffer | null> {
  if (Number(request.headers['content-length'] ?? 0) > mostBytes) return null;
  const chunks: Buffer[] = [];
  let size = 0;
  // Kept open at the end, or the sender would see a broken line in place of the refusal.
  for await (const chunk of request.iterator({ destroyOnReturn: false })) {
    const bytes = Buffer.from(chunk);
    size += bytes.length;
    if (size > mostBytes) return null;
    chunks.push(bytes);
  }
  return Buffer.concat(chunks);
}

/** The JSON body of a request, or undefined for an empty one. */
export async function readJson(request: IncomingMessage, mostBytes: number): Promise<unknown> {
  const bytes = await readBytes(request, mostBytes).catch(() => {
    throw new ServiceError(400, 'BODY_INCOMPLETE'); // the sender has hung up
  });
  if (!bytes) {
    request.resume();
    throw new ServiceError(413, 'BODY_TOO_LARGE');
  }
  if (bytes.length === 0) return undefined;
  try {
    return JSON.parse(bytes.toString('utf8'));
  } catch {
    throw new ServiceError(400, 'INVALID_JSON');
  }
}
