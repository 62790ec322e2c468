import { readBase64 } from './files.web';

export const recordingOptions = {
  extension: '.m4a',
  mimeType: 'audio/mp4',
  bitsPerSecond: 128_000,
  isMeteringEnabled: true,
};

/** A browser records in the kind that it knows, and says which. */
export const soundDataUrl = async (uri: string): Promise<string> => {
  const { type } = await (await fetch(uri)).blob();
  return `data:${type.split(';')[0]};base64,${await readBase64(uri)}`;
};
