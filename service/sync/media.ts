import { createHash } from 'node:crypto';
import { z } from 'zod';
import { MAX_SYNC_PHOTO_BYTES, mediaDescriptorSchema, mediaPrepareSchema } from '@/data/schemas';
import { type Call, defineCall, type UserContext } from '../calls/call';
import { ServiceError } from '../calls/serviceError';

const BASE64_LENGTH = Math.ceil(MAX_SYNC_PHOTO_BYTES / 3) * 4;

const mediaIdSchema = mediaPrepareSchema.shape.mediaId;
const readySchema = z.object({ ready: z.boolean() });

type MediaContext = Pick<UserContext, 'database' | 'userId'>;

export const isMediaReady = ({ database, userId }: MediaContext, mediaId: string): boolean =>
  database.get('SELECT 1 FROM media WHERE user_id = ? AND media_id = ?', userId, mediaId) !== undefined;

/** Photos are kept as long as the account: a device that lacks one can take in nothing. */
export const mediaCalls: Call[] = [
  defineCall({
    method: 'POST',
    path: '/api/v1/sync/media/prepare',
    access: 'user',
    reply: readySchema,
    answer: ({ database, userId, body }) => {
      const { mediaId, bytes, sha256 } = body(mediaPrepareSchema);
      const stored = database.get(
        'SELECT 1 FROM media WHERE user_id = ? AND media_id = ? AND bytes = ? AND sha256 = ?',
        userId,
        mediaId,
        bytes,
        sha256,
      );
      if (!stored) {
        database.run(
          `INSERT INTO announced_media (user_id, media_id, bytes, sha256) VALUES (?, ?, ?, ?)
           ON CONFLICT (user_id, media_id) DO UPDATE SET bytes = excluded.bytes, sha256 = excluded.sha256`,
          userId,
          mediaId,
          bytes,
          sha256,
        );
      }
      return { ready: stored !== undefined };
    },
  }),
  defineCall({
    method: 'POST',
    path: '/api/v1/sync/media/upload',
    access: 'user',
    bodyLimit: BASE64_LENGTH + 1024,
    reply: readySchema,
    answer: ({ database, userId, body, now }) => {
      const { mediaId, base64 } = body(
        z.object({ mediaId: mediaIdSchema, base64: z.string().max(BASE64_LENGTH) }),
      );
      const content = Buffer.from(base64, 'base64');
      const sha256 = createHash('sha256').update(content).digest('hex');
      const announced = database.get(
        `SELECT bytes, sha256 FROM announced_media WHERE user_id = ?1 AND media_id = ?2
         UNION ALL SELECT bytes, sha256 FROM media WHERE user_id = ?1 AND media_id = ?2`,
        userId,
        mediaId,
      );
      if (!announced) throw new ServiceError(404, 'MEDIA_NOT_FOUND');
      if (announced.bytes !== content.length || announced.sha256 !== sha256) {
        throw new ServiceError(400, 'INVALID_INPUT');
      }
      database.run(
        `INSERT INTO media (user_id, media_id, bytes, sha256, content, updated_at) VALUES (?, ?, ?, ?, ?, ?)
         ON CONFLICT (user_id, media_id) DO UPDATE SET bytes = excluded.bytes, sha256 = excluded.sha256,
           content = excluded.content, updated_at = excluded.updated_at`,
        userId,
        mediaId,
        content.length,
        sha256,
        content,
        now.toISOString(),
      );
      database.run('DELETE FROM announced_media WHERE user_id = ? AND media_id = ?', userId, mediaId);
      return { ready: true };
    },
  }),
  defineCall({
    method: 'POST',
    path: '/api/v1/sync/media/download',
    access: 'user',
    reply: z.object({ descriptor: mediaDescriptorSchema, base64: z.string() }),
    answer: ({ database, userId, body }) => {
      const { mediaId } = body(z.object({ mediaId: mediaIdSchema }));
      const media = database.get(
        'SELECT bytes, sha256, content, updated_at FROM media WHERE user_id = ? AND media_id = ?',
        userId,
        mediaId,
      );
      if (!(media?.content instanceof Uint8Array)) throw new ServiceError(404, 'MEDIA_NOT_FOUND');
      return {
        descriptor: {
          mediaId,
          contentType: 'image/jpeg' as const,
          bytes: Number(media.bytes),
          sha256: String(media.sha256),
          state: 'ready' as const,
          updatedAt: String(media.updated_at),
        },
        base64: Buffer.from(media.content).toString('base64'),
      };
    },
  }),
];
