import { hexText } from './hexText';

export const randomUUID = (): string => crypto.randomUUID();

export const sha256 = async (bytes: Uint8Array<ArrayBuffer>): Promise<string> =>
  hexText(await crypto.subtle.digest('SHA-256', bytes));
