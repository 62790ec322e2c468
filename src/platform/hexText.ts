/** Bytes as lower-case hexadecimal digits, two for each. */
export const hexText = (bytes: ArrayBuffer): string =>
  Array.from(new Uint8Array(bytes), (byte) => byte.toString(16).padStart(2, '0')).join('');
