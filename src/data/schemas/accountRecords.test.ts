import { expect, it } from 'vitest';
import type { z } from 'zod';
import {
  AI_CONSENT_VERSION,
  accountSchema,
  appReleaseSchema,
  emailSendSchema,
  emailVerificationSchema,
  emailVerifySchema,
  hasAiConsent,
  installPingSchema,
  inviteCheckSchema,
  passwordSchema,
  phoneNumberSchema,
  phoneSignInSchema,
} from '.';
import { messages, problems } from './testRecords';

const account = {
  user: { id: 'user', email: 'li@example.com', name: '李' },
  sessionExpiresAt: '2026-06-01T00:00:00Z',
  aiConsent: null,
};
const ping = {
  installId: '0b0a1c2d-0000-4000-8000-0123456789ab',
  platform: 'android',
  appVersion: '1.4.0-beta+2',
  channel: 'release',
};
const release = {
  versionCode: 12,
  version: '1.4.0',
  url: 'https://example.com/wrenfold.apk',
  publishedAt: '2026-03-01T00:00:00Z',
};

it.each<[z.ZodType, unknown, unknown]>([
  [phoneNumberSchema, ' 138-0013　8000 ', '13800138000'],
  [passwordSchema, ' abcdef1 ', ' abcdef1 '],
  [
    phoneSignInSchema,
    { phoneNumber: '13800138000', password: 'x' },
    { phoneNumber: '13800138000', password: 'x' },
  ],
  [inviteCheckSchema, { code: ' 0123456789ABCDEF ' }, { code: '0123456789ABCDEF' }],
  [
    emailSendSchema,
    { purpose: 'signin', email: ' Li@Example.COM ', kind: 'email' },
    { purpose: 'signin', email: 'li@example.com' },
  ],
  [emailVerificationSchema, { kind: 'signed-in' }, { kind: 'signed-in', isNewAccount: false }],
  [accountSchema, { ...account, plan: 'free', user: { ...account.user, age: 3 } }, account],
  [accountSchema.nullable(), null, null],
  [installPingSchema, ping, ping],
  [appReleaseSchema, { ...release, notes: ' 修复 ' }, { ...release, notes: '修复' }],
])('%# reads what was typed or replied', (schema, value, expected) => {
  expect(schema.parse(value)).toEqual(expected);
});

it.each([
  [phoneNumberSchema, '12800138000', ['INVALID_PHONE']],
  [phoneNumberSchema, '138001380001', ['INVALID_PHONE']],
  [passwordSchema, 'abcdefg', ['PASSWORD_TOO_SHORT', 'PASSWORD_NEEDS_DIGIT']],
  [passwordSchema, '1'.repeat(65), ['PASSWORD_TOO_LONG', 'PASSWORD_NEEDS_LETTER']],
])('%# names every rule that a number or password breaks', (schema, value, expected) => {
  expect(messages(schema, value)).toEqual(expected);
});

it.each<[string[], z.ZodType, object, object]>([
  [['code'], inviteCheckSchema, {}, { code: '   ' }],
  [['email'], emailSendSchema, { purpose: 'signin' }, { email: 'li@' }],
  [['otp'], emailVerifySchema, { challengeId: 'c'.repeat(20) }, { otp: '1234567' }],
  [['kind'], emailVerificationSchema, {}, { kind: 'refused' }],
  [[': model'], installPingSchema, ping, { model: 'x' }],
  [['appVersion'], installPingSchema, ping, { appVersion: '1.4 beta' }],
  [['url'], appReleaseSchema, release, { url: 'http://example.com/a.apk' }],
  [['url'], appReleaseSchema, release, { url: 'https://' }],
  [['notes'], appReleaseSchema, release, { notes: ' ' }],
])('finds fault with %j', (expected, schema, valid, change) => {
  expect(problems(schema, { ...valid, ...change })).toEqual(expected);
});

it('knows consent to the current AI terms only', () => {
  const consenting = (version: string) =>
    hasAiConsent({ ...account, aiConsent: { version, acceptedAt: '2026-01-01T00:00:00Z' } });
  expect(consenting(AI_CONSENT_VERSION)).toBe(true);
  expect(consenting('2025-01-01')).toBe(false);
  expect(hasAiConsent(account)).toBe(false);
  expect(hasAiConsent(null)).toBe(false);
});
