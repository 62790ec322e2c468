import { appReleaseSchema, installPingSchema } from '@/data/schemas';
import type { Call } from './calls';
import { ServiceError } from './serviceError';

export const installCalls: Call[] = [
  {
    method: 'POST',
    path: '/api/v1/installs/ping',
    access: 'open',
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
  },
  {
    method: 'GET',
    path: '/api/v1/app/latest',
    access: 'open',
    answer: ({ database }) => {
      const release = database.get('SELECT * FROM releases ORDER BY version_code DESC LIMIT 1');
      if (!release) throw new ServiceError(404, 'RELEASE_NOT_FOUND');
      return appReleaseSchema.parse({
        versionCode: release.version_code,
        version: release.version,
        url: release.url,
        notes: release.notes ?? undefined,
        publishedAt: release.published_at,
      });
    },
  },
];
