import { serviceHost } from '@/platform/serviceHost';

const host = serviceHost.replace(/\/$/, '');

/** Every call of the app's own data goes below it. */
export const apiBaseUrl = `${host}/api/v1`;

/** Signing up and in, codes by e-mail and invites. */
export const authBaseUrl = `${host}/api/auth`;
