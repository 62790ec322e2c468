import { CryptoDigestAlgorithm, digest, randomUUID } from 'expo-crypto';
import { hexText } from './hexText';

/** A new random UUID (version 4) in its 36-character form. */
export { randomUUID };

/** The SHA-256 digest as 64 lower-case hexadecimal digits. */
export const sha256 = async (bytes: Uint8Array<ArrayBuffer>): Promise<string> =>
  hexText(await digest(CryptoDigestAlgorithm.SHA256, bytes));
