import { createPublished, type Published } from '@/state';

/** What is being written to the assistant. The chat around it is not drawn again with each letter. */
export type Draft = Published<string>;

export const createDraft = (): Draft => createPublished('');

export const isBlank = (text: string): boolean => text.trim() === '';

/** Puts a message that could not be sent above what is written since. */
export const withReturned = (text: string, message: string): string =>
  isBlank(text) ? message : `${message}\n${text}`;

/** Adds a spoken text below what is written already. */
export const withTranscript = (text: string, transcript: string): string =>
  isBlank(text) ? transcript : `${text.trim()}\n${transcript}`;
