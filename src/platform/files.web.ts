/**
 * The browser keeps no files for the app: what would be a file is the data URL that writing, copying or moving
 * returns, and it lives wherever that URL is stored.
 */

const isData = (uri: string): boolean => uri.startsWith('data:');

const blobOf = async (uri: string): Promise<Blob> => (await fetch(uri)).blob();

const dataUrl = (blob: Blob): Promise<string> =>
  new Promise((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(blob);
  });

const base64Of = (url: string): string => url.slice(url.indexOf(',') + 1);

export const documentsFolder = (): string => 'file:///documents/';

export const createFolder = (_uri: string): void => undefined;

export const deleteFolder = (_uri: string): void => undefined;

export const fileExists = isData;

export const fileSize = (uri: string): number => {
  const base64 = base64Of(uri);
  return (base64.length / 4) * 3 - (base64.length - base64.replace(/=+$/, '').length);
};

export const readBytes = async (uri: string): Promise<Uint8Array<ArrayBuffer>> =>
  new Uint8Array(await (await blobOf(uri)).arrayBuffer());

export const readBase64 = async (uri: string): Promise<string> => base64Of(uri);

export const writeBase64 = async (_uri: string, base64: string): Promise<string> =>
  `data:image/jpeg;base64,${base64}`;

export const copyFile = async (from: string, _to: string): Promise<string> =>
  isData(from) ? from : dataUrl(await blobOf(from));

export const moveFile = async (from: string, _to: string): Promise<string> => from;

export const deleteFile = (_uri: string): void => undefined;
