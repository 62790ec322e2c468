import { readFile } from 'node:fs/promises';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzip } from 'node:zlib';

export type Encoding = 'br' | 'gzip';

const compress = {
  // A better quality takes three times as long for two hundredths less.
  br: (bytes: Buffer) =>
    promisify(brotliCompress)(bytes, { params: { [constants.BROTLI_PARAM_QUALITY]: 6 } }),
  gzip: (bytes: Buffer) => promisify(gzip)(bytes),
} satisfies Record<Encoding, (bytes: Buffer) => Promise<Buffer>>;

/** The best encoding that a browser takes, by its own header, such as "gzip, deflate, br". */
export const acceptedEncoding = (accepted = ''): Encoding | undefined => {
  const names = accepted
    .split(',')
    .filter((part) => !/;\s*q=0(\.0*)?\s*$/.test(part))
    .map((part) => part.split(';')[0]?.trim());
  return (['br', 'gzip'] as const).find((encoding) => names.includes(encoding));
};

/** Compresses each file once and keeps the result as long as the file stays as it is. */
export function createCompressedFiles() {
  const kept = new Map<string, { changedAt: number; bytes: Promise<Buffer> }>();
  return (file: string, changedAt: number, encoding: Encoding): Promise<Buffer> => {
    const key = `${encoding} ${file}`;
    const known = kept.get(key);
    if (known?.changedAt === changedAt) return known.bytes;
    const bytes = readFile(file).then(compress[encoding]);
    kept.set(key, { changedAt, bytes });
    bytes.catch(() => kept.delete(key));
    return bytes;
  };
}
