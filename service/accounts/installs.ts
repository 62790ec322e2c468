import { z } from 'zod';
import { appReleaseSchema, installPingSchema } from '@/data/schemas';
import { type Call, defineCall } from '../calls/call';
import { ServiceError } from '../calls/serviceError';

export const installCalls: Call[] = [
  defineCall({
    method: 'POST',
    path: '/api/v1/installs/ping',
    access: 'open',
    reply: z.void(),
    answer: ({ database, body, now }) => {
      const { installId, platform, appVersion, channel } = body(installPingSchema);
      database.run(
        `INSERT INTO installs (install_id, platform, app_version, channel, last_seen_at) VALUES (?, ?, ?, ?, ?)
         ON CONFLICT (install_id) DO UPDATE SET platform = excluded.platform, app_version = excluded.app_version,
           channel = excluded.channel, last_seen_at = excluded.last_seen_at`,
        installId,
        platform,
        appVersion,
        channel,
        now.toISOString(),
      );
    },
  }),
  defineCall({
    method: 'GET',
    path: '/api/v1/app/latest',
    access: 'open',
    reply: appReleaseSchema,
    answer: ({ database }) => {
      const release = database.get('SELECT * FROM releases ORDER BY version_code DESC LIMIT 1');
      if (!release) throw new ServiceError(404, 'RELEASE_NOT_FOUND');
      return {
        versionCode: Number(release.version_code),
        version: String(release.version),
        url: String(release.url),
        notes: release.notes === null ? undefined : String(release.notes),
        publishedAt: String(release.published_at),
      };
    },
  }),
];
