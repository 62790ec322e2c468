import { readBase64 } from './files';

/** How the phone records speech, with the level of each moment. */
export const recordingOptions = {
  extension: '.aac',
  sampleRate: 44_100,
  numberOfChannels: 2,
  bitRate: 128_000,
  isMeteringEnabled: true,
  outputFormat: 'aac_adts',
  audioEncoder: 'aac',
};

/** A recording as an address that holds it whole; a file's kind is told by its name. */
export const soundDataUrl = async (uri: string, typeOf: (uri: string) => string): Promise<string> =>
  `data:${typeOf(uri)};base64,${await readBase64(uri)}`;
