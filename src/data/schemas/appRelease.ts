import * as z from 'zod';
import { appVersionText, trimmedText, utcInstant } from './fields';

/** The latest release on offer. */
export const appReleaseSchema = z.strictObject({
  versionCode: z.int().positive(),
  version: appVersionText,
  url: z.string().startsWith('https://').max(500).check(z.url()),
  notes: trimmedText(1, 200).optional(),
  publishedAt: utcInstant,
});
export type AppRelease = z.infer<typeof appReleaseSchema>;
