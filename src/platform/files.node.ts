import { existsSync, mkdirSync, mkdtempSync, readdirSync, rmSync, statSync } from 'node:fs';
import { copyFile as copy, readFile, rename, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';

let documents: string | undefined;

export const filesReady = async (): Promise<void> => undefined;

/** A folder of this run alone. */
export const documentsFolder = (): string => {
  documents ??= `${pathToFileURL(mkdtempSync(join(tmpdir(), 'wrenfold-')))}/`;
  return documents;
};

export const createFolder = (uri: string): void => {
  mkdirSync(fileURLToPath(uri), { recursive: true });
};

export const deleteFolder = async (uri: string): Promise<void> =>
  rmSync(fileURLToPath(uri), { recursive: true, force: true });

export const fileNames = async (folderUri: string): Promise<string[]> =>
  fileExists(folderUri) ? readdirSync(fileURLToPath(folderUri)) : [];

export const fileExists = (uri: string): boolean => existsSync(fileURLToPath(uri));

export const fileSize = (uri: string): number => statSync(fileURLToPath(uri)).size;

export const readBytes = async (uri: string): Promise<Uint8Array<ArrayBuffer>> =>
  new Uint8Array(await readFile(fileURLToPath(uri)));

export const readBase64 = (uri: string): Promise<string> => readFile(fileURLToPath(uri), 'base64');

export const writeBase64 = async (uri: string, base64: string): Promise<string> => {
  await writeFile(fileURLToPath(uri), base64, 'base64');
  return uri;
};

export const copyFile = async (from: string, to: string): Promise<string> => {
  await copy(fileURLToPath(from), fileURLToPath(to));
  return to;
};

export const moveFile = async (from: string, to: string): Promise<string> => {
  await rename(fileURLToPath(from), fileURLToPath(to));
  return to;
};

export const deleteFile = async (uri: string): Promise<void> => rmSync(fileURLToPath(uri), { force: true });

export const emptyCacheFolder = async (): Promise<void> => undefined;
