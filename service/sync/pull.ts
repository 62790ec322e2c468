import { z } from 'zod';
import { type SyncPageReply, syncIdSchema, syncRevisionSchema } from '@/data/schemas';
import type { UserContext } from '../calls/call';
import { ServiceError } from '../calls/serviceError';
import { openCloudLog } from './cloudLog';

/** Where a page of changes begins. Pages of one pull share all but the position. */
const pageStartSchema = z.object({
  epoch: syncIdSchema,
  waterline: syncRevisionSchema,
  /** What the device has already. */
  cursor: syncRevisionSchema,
  /** The first revision of the last entity on the page before. */
  position: syncRevisionSchema,
});
type PageStart = z.infer<typeof pageStartSchema>;

const tokenOf = (start: PageStart): string => Buffer.from(JSON.stringify(start)).toString('base64url');

function startOfToken(token: string): PageStart {
  try {
    return pageStartSchema.parse(JSON.parse(Buffer.from(token, 'base64url').toString()));
  } catch {
    throw new ServiceError(400, 'INVALID_INPUT'); // not a token of ours
  }
}

/**
 * The entities that changed after the cursor, each in its newest version up to the waterline and in the order in which
 * they were made, so that lists look alike on every device. What is pushed meanwhile changes no page.
 */
function readPage({ database, userId }: UserContext, start: PageStart, pageSize: number): SyncPageReply {
  const { epoch, waterline, cursor, position } = start;
  const rows =
    cursor >= waterline
      ? []
      : database.all(
          `SELECT first_revision, change FROM changes
           WHERE user_id = ? AND first_revision > ? AND revision > ? AND revision <= ?
             AND (next_revision IS NULL OR next_revision > ?)
           ORDER BY first_revision LIMIT ?`,
          userId,
          position,
          cursor,
          waterline,
          waterline,
          pageSize + 1,
        );
  const page = rows.slice(0, pageSize);
  const last = rows.length > pageSize ? page.at(-1) : undefined;
  const next = last ? tokenOf({ ...start, position: Number(last.first_revision) }) : null;
  return {
    epoch,
    waterline,
    next,
    changes: page.map(({ change }): unknown => JSON.parse(String(change))),
    complete: next === null,
  };
}

const requestSchema = z.object({
  epoch: syncIdSchema,
  cursor: syncRevisionSchema,
  full: z.boolean().default(false),
});

export function pullChanges(context: UserContext, pageSize: number): SyncPageReply {
  const { epoch, cursor, full } = context.body(requestSchema);
  const log = openCloudLog(context);
  if (epoch !== log.epoch) throw new ServiceError(409, 'EPOCH_CHANGED');
  const start = { epoch, waterline: log.revision(), cursor: full ? 0 : cursor, position: 0 };
  return readPage(context, start, pageSize);
}

export function pullNextPage(context: UserContext, pageSize: number): SyncPageReply {
  const start = startOfToken(context.body(z.object({ token: z.string() })).token);
  if (start.epoch !== openCloudLog(context).epoch) throw new ServiceError(409, 'EPOCH_CHANGED');
  return readPage(context, start, pageSize);
}
