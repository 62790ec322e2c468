import { z } from 'zod';

/** A server that speaks the chat-completions protocol. The person who runs the service names it; nobody else can. */
export interface ModelServer {
  /** Such as "http://localhost:11434/v1". */
  address: string;
  model: string;
  key?: string;
  /** What turns recordings into text; without one, voice notes are refused. */
  voiceModel?: string;
}

const settingsSchema = z.object({
  WRENFOLD_MODEL_URL: z.url({ protocol: /^https?$/ }),
  WRENFOLD_MODEL: z.string().min(1),
  WRENFOLD_MODEL_KEY: z.string().min(1).optional(),
  WRENFOLD_VOICE_MODEL: z.string().min(1).optional(),
});

/** The server that the environment names; none unless it does. */
export function modelServerOf(
  environment: Readonly<Record<string, string | undefined>>,
): ModelServer | undefined {
  const { WRENFOLD_MODEL_URL: url, WRENFOLD_MODEL: model } = environment;
  if (!url && !model) return undefined;
  const { data } = settingsSchema.safeParse(environment);
  if (!data)
    throw new Error(
      'A language model needs WRENFOLD_MODEL_URL, an http address, and WRENFOLD_MODEL, its name.',
    );
  return {
    address: data.WRENFOLD_MODEL_URL.replace(/\/+$/, ''),
    model: data.WRENFOLD_MODEL,
    key: data.WRENFOLD_MODEL_KEY,
    voiceModel: data.WRENFOLD_VOICE_MODEL,
  };
}

/** Why a server's answer is of no use. It names neither the address nor the key, nor what the user wrote. */
export class ModelFailure extends Error {}

interface ModelRequest {
  path: string;
  body: string | FormData;
  signal: AbortSignal;
  deadline: number;
}

const MOST_BYTES = 1024 * 1024;

/** A server that never stops talking must not fill the memory. */
async function textOf({ body }: Response): Promise<string> {
  const chunks: Uint8Array[] = [];
  let size = 0;
  for await (const chunk of body ?? []) {
    size += chunk.length;
    if (size > MOST_BYTES) throw new ModelFailure('it answers too much');
    chunks.push(chunk);
  }
  return Buffer.concat(chunks).toString();
}

/** The JSON of a server's answer. */
export async function askModelServer(
  { address, key }: ModelServer,
  { path, body, signal, deadline }: ModelRequest,
): Promise<unknown> {
  const timeout = AbortSignal.timeout(deadline);
  try {
    const response = await fetch(address + path, {
      method: 'POST',
      headers: {
        ...(typeof body === 'string' && { 'content-type': 'application/json' }),
        ...(key && { authorization: `Bearer ${key}` }),
      },
      body,
      // The key is for this server alone.
      redirect: 'error',
      signal: AbortSignal.any([signal, timeout]),
    });
    if (!response.ok) throw new ModelFailure(`it answers with the status ${response.status}`);
    return JSON.parse(await textOf(response));
  } catch (error) {
    if (error instanceof ModelFailure || signal.aborted) throw error;
    throw new ModelFailure(timeout.aborted ? 'it takes too long' : 'it gives no readable answer');
  }
}
