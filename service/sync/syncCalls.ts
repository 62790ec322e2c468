import {
  SYNC_PROTOCOL_VERSION,
  syncPageReplySchema,
  syncPushResultSchema,
  syncStatusSchema,
} from '@/data/schemas';
import { type Call, defineCall } from '../calls/call';
import { openCloudLog } from './cloudLog';
import { mediaCalls } from './media';
import { pullChanges, pullNextPage } from './pull';
import { pushBatches } from './push';

/** A whole account goes in one push when a device brings its data into it. */
const LARGEST_PUSH = 64 * 1024 * 1024;

export const syncCalls = (pageSize: number): Call[] => [
  defineCall({
    method: 'GET',
    path: '/api/v1/sync/status',
    access: 'user',
    reply: syncStatusSchema,
    answer: (context) => {
      const { epoch, revision, liveCount } = openCloudLog(context);
      return {
        protocolVersion: SYNC_PROTOCOL_VERSION,
        epoch,
        revision: revision(),
        initialized: revision() > 0,
        liveCount: liveCount(),
      };
    },
  }),
  // Changes were checked when they came. One that a newer rule refuses must not cost the others.
  defineCall({
    method: 'POST',
    path: '/api/v1/sync/pull',
    access: 'user',
    reply: syncPageReplySchema,
    answer: (context) => pullChanges(context, pageSize),
  }),
  defineCall({
    method: 'POST',
    path: '/api/v1/sync/page',
    access: 'user',
    reply: syncPageReplySchema,
    answer: (context) => pullNextPage(context, pageSize),
  }),
  defineCall({
    method: 'POST',
    path: '/api/v1/sync/push',
    access: 'user',
    bodyLimit: LARGEST_PUSH,
    reply: syncPushResultSchema,
    answer: pushBatches,
  }),
  ...mediaCalls,
];
