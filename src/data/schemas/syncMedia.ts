import * as z from 'zod';
import { utcInstant, whole } from './fields';

/** The largest photo of a day that sync uploads or accepts. */
export const MAX_SYNC_PHOTO_BYTES = 10 * 1024 * 1024;

/** Announces the upload of a photo. */
export const mediaPrepareSchema = z.strictObject({
  mediaId: z.guid(),
  contentType: z.literal('image/jpeg'),
  bytes: whole(1, MAX_SYNC_PHOTO_BYTES),
  sha256: z.string().regex(/^[a-f0-9]{64}$/),
});
export type MediaPrepare = z.infer<typeof mediaPrepareSchema>;

export const mediaDescriptorSchema = mediaPrepareSchema.extend({
  state: z.enum(['pending', 'ready']),
  updatedAt: utcInstant,
});

/** How far the deletion of an account has come. */
export const deletionReceiptSchema = z.object({
  receipt: z.string().min(32),
  state: z.enum(['accepted', 'cleaning', 'retrying', 'complete']),
  onlineCompletedAt: utcInstant.nullable(),
});
export type DeletionReceipt = z.infer<typeof deletionReceiptSchema>;
