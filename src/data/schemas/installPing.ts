import * as z from 'zod';
import { appVersionText } from './fields';

/** What the app tells the service about its installation once a day. */
export const installPingSchema = z.strictObject({
  installId: z.guid(),
  platform: z.enum(['ios', 'android', 'web']),
  appVersion: appVersionText,
  channel: z.enum(['release', 'development']),
});
