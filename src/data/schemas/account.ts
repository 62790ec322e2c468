import * as z from 'zod';
import { utcInstant } from './fields';
import { teamSummarySchema } from './phoneSignIn';

/** The version of the AI terms that the app asks consent to. */
export const AI_CONSENT_VERSION = '2026-10-31.2';

/** The signed-in account, as the service returns it and as the session is saved. */
export const accountSchema = z.object({
  user: z.object({
    id: z.string(),
    email: z.email(),
    name: z.string(),
    locale: z.string().nullable().optional(),
    phoneNumber: z.string().nullable().optional(),
  }),
  sessionExpiresAt: utcInstant,
  team: teamSummarySchema.optional(),
  aiConsent: z.object({ version: z.string(), acceptedAt: utcInstant }).nullable().optional(),
});
export type Account = z.infer<typeof accountSchema>;

export const aiConsentRequestSchema = z.object({ version: z.string() });

/** Whether the account agreed to the current AI terms. */
export const hasAiConsent = (account: Account | null | undefined): boolean =>
  account?.aiConsent?.version === AI_CONSENT_VERSION;
