import { type PhoneSignUp, passwordSchema, phoneNumberSchema } from '@/data/schemas';
import { t } from '@/i18n';
import type { Requirement } from '@/ui';

const PHONE_DIGITS = 11;

export const isPhoneNumber = (typed: string): boolean => phoneNumberSchema.safeParse(typed).success;

/** Tells of a wrong number once all its digits can be there. */
export const phoneHint = (typed: string): string =>
  typed.length >= PHONE_DIGITS && !isPhoneNumber(typed) ? t('phoneAuth.error.invalidPhone') : '';

export const isNewPassword = (typed: string): boolean => passwordSchema.safeParse(typed).success;

export const passwordRules = (typed: string): Requirement[] => [
  { label: t('phoneAuth.password.ruleLength'), met: typed.length >= 8 },
  { label: t('phoneAuth.password.ruleMix'), met: /[A-Za-z]/.test(typed) && /\d/.test(typed) },
];

export type SignUpStep = 'invite' | 'profile' | 'password' | 'privacy' | 'join';

/** What a person types on the way to an account. */
export type SignUpEntries = Pick<PhoneSignUp, 'code' | 'name' | 'phoneNumber' | 'password'> & {
  agreed: boolean;
};

/** Whether the page's own entries let the person go on. */
export const stepIsComplete: Record<SignUpStep, (entries: SignUpEntries) => boolean> = {
  invite: ({ code }) => code.trim() !== '',
  profile: ({ name, phoneNumber }) => name.trim() !== '' && isPhoneNumber(phoneNumber),
  password: ({ password }) => isNewPassword(password),
  privacy: ({ agreed }) => agreed,
  join: () => true,
};
