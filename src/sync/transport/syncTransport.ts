import { type ZodType, z } from 'zod';
import {
  type MediaPrepare,
  mediaPrepareSchema,
  SCHEDULE_CAPABILITY_HEADER,
  SCHEDULE_CAPABILITY_VERSION,
  SYNC_PROTOCOL_VERSION,
  type SyncBatch,
  type SyncPageReply,
  type SyncPushReply,
  type SyncStatusReply,
  syncPageReplySchema,
  syncPushReplySchema,
  syncStatusReplySchema,
} from '@/data/schemas';
import {
  accountRequestAccess,
  recheckAccountAccess,
  type ServiceReply,
  type ServiceRequest,
  serviceRequest,
} from '@/session';
import { CloudRequestError } from './CloudRequestError';

export interface PushBody {
  protocolVersion: typeof SYNC_PROTOCOL_VERSION;
  epoch: string;
  deviceId: string;
  batches: SyncBatch[];
}

export interface MediaDownloadReply {
  descriptor: MediaPrepare;
  base64: string;
}

/** The ways to the cloud. None retries or sets a deadline: the signal carries it. */
export interface SyncTransport {
  status(signal?: AbortSignal): Promise<SyncStatusReply>;
  pull(epoch: string, cursor: number, full?: boolean, signal?: AbortSignal): Promise<SyncPageReply>;
  /** The page that another one named as its next. */
  page(token: string, signal?: AbortSignal): Promise<SyncPageReply>;
  /** With `recover` the service refuses a batch whose photo it lacks, and no longer waits for the photo. */
  push(body: PushBody, signal?: AbortSignal, recover?: boolean): Promise<SyncPushReply>;
  prepare(descriptor: MediaPrepare, signal?: AbortSignal): Promise<{ ready: boolean }>;
  upload(mediaId: string, base64: string, signal?: AbortSignal): Promise<void>;
  download(mediaId: string, signal?: AbortSignal): Promise<MediaDownloadReply>;
}

const capability = { [SCHEDULE_CAPABILITY_HEADER]: SCHEDULE_CAPABILITY_VERSION };

const errorBodySchema = z.object({ code: z.string().min(1) });

// A newer service may describe a photo in more words.
const downloadSchema = z.object({
  descriptor: z.object(mediaPrepareSchema.shape),
  base64: z.string(),
});

const readySchema = z.object({ ready: z.boolean().catch(false) }).catch({ ready: false });

/** `send` carries one request for the signed-in account, and fails when that account changes meanwhile. */
export function createSyncTransport(
  send: (request: ServiceRequest) => Promise<ServiceReply>,
  recheckAccount: () => void,
): SyncTransport {
  const request = async (
    path: string,
    body?: unknown,
    signal?: AbortSignal,
    headers: Record<string, string> = {},
  ): Promise<unknown> => {
    const method = body === undefined ? 'GET' : 'POST';
    const reply = await send({
      method,
      path: `/sync/${path}`,
      body,
      headers: { ...headers, ...capability },
      signal,
    });
    if (reply.ok) {
      if (reply.bodyError !== undefined) throw reply.bodyError;
      return reply.body;
    }
    if (reply.status === 401 || reply.status === 403) recheckAccount();
    const { data } = errorBodySchema.safeParse(reply.body);
    throw new CloudRequestError(data?.code ?? 'SYNC_UNAVAILABLE', reply.status);
  };

  const validated = async <T>(
    path: string,
    schema: ZodType<T>,
    body?: unknown,
    signal?: AbortSignal,
    headers?: Record<string, string>,
  ): Promise<T> => {
    const reply = schema.safeParse(await request(path, body, signal, headers));
    if (reply.success) return reply.data;
    console.warn('[Cloud sync] Response validation failed:', path);
    throw new CloudRequestError('INVALID_CLOUD_DATA');
  };

  return {
    async status(signal) {
      const status = await validated('status', syncStatusReplySchema, undefined, signal);
      if (status.protocolVersion !== SYNC_PROTOCOL_VERSION) {
        throw new CloudRequestError('PROTOCOL_UNSUPPORTED', 426);
      }
      return status;
    },
    pull: (epoch, cursor, full = false, signal) =>
      validated('pull', syncPageReplySchema, { epoch, cursor, full }, signal),
    page: (token, signal) => validated('page', syncPageReplySchema, { token }, signal),
    push: (body, signal, recover = false) =>
      validated(
        'push',
        syncPushReplySchema,
        body,
        signal,
        recover ? { 'x-wrenfold-recover-import': '1' } : undefined,
      ),
    prepare: async (descriptor, signal) =>
      readySchema.parse(await request('media/prepare', descriptor, signal)),
    async upload(mediaId, base64, signal) {
      await request('media/upload', { mediaId, base64 }, signal);
    },
    async download(mediaId, signal) {
      const reply = downloadSchema.safeParse(await request('media/download', { mediaId }, signal));
      if (!reply.success) throw new CloudRequestError('INVALID_CLOUD_DATA');
      return reply.data;
    },
  };
}

export const syncTransport = createSyncTransport(
  async (request) => serviceRequest(await accountRequestAccess(), request),
  recheckAccountAccess,
);
