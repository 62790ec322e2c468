import { serviceHost } from '@/platform/serviceHost';

const host = serviceHost.replace(/\/$/, '');

/** Every call of the app's own data goes below it. */
export const apiBaseUrl = `${host}/api/v1`;
