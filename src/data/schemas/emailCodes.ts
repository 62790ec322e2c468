import * as z from 'zod';
import { text } from './fields';

export const emailPurposeSchema = z.enum(['signup', 'signin', 'change-email', 'new-email', 'delete-account']);
export type EmailPurpose = z.infer<typeof emailPurposeSchema>;

/** Asks for a code by e-mail. */
export const emailSendSchema = z.object({
  purpose: emailPurposeSchema,
  email: z.string().trim().toLowerCase().check(z.email()).optional(),
  grant: text(20, 100).optional(),
});
export type EmailSend = z.infer<typeof emailSendSchema>;

export const emailChallengeSchema = z.object({
  challengeId: z.string(),
  email: z.email(),
  purpose: emailPurposeSchema,
  expiresAt: z.number(),
  resendAvailableAt: z.number(),
  delivery: z.enum(['email', 'local']),
});
export type EmailChallenge = z.infer<typeof emailChallengeSchema>;

export const emailVerifySchema = z.object({
  challengeId: text(20, 100),
  otp: z.string().regex(/^\d{6}$/),
});

/** What a right code led to. */
export const emailVerificationSchema = z.discriminatedUnion('kind', [
  z.object({ kind: z.literal('signed-in'), isNewAccount: z.boolean().default(false) }),
  z.object({ kind: z.literal('email-changed') }),
  z.object({ kind: z.literal('verified'), grant: z.string(), expiresAt: z.number() }),
]);
export type EmailVerification = z.infer<typeof emailVerificationSchema>;
