import { z } from 'zod';
import { ServiceError } from '../../calls/serviceError';
import { askModelServer, ModelFailure, type ModelServer } from './modelServer';

/** The app waits 35 seconds. */
const DEADLINE_MS = 30_000;

const replySchema = z.object({ text: z.string() });

/** Servers tell the kind of a recording by its name. */
const ENDINGS: Readonly<Record<string, string>> = {
  'audio/mp4': 'm4a',
  'audio/m4a': 'm4a',
  'audio/x-m4a': 'm4a',
  'audio/aac': 'aac',
  'audio/mpeg': 'mp3',
  'audio/ogg': 'ogg',
  'audio/wav': 'wav',
  'audio/3gpp': '3gp',
};

/** The recording in a data URL, such as "data:audio/webm;codecs=opus;base64,…". */
function recordingOf(dataUrl: string): File {
  const [, type = '', base64 = ''] =
    /^data:(audio\/[\w.+-]+)(?:;[^,]*)?;base64,([A-Za-z0-9+/]*=*)$/.exec(dataUrl) ?? [];
  if (!type) throw new ServiceError(400, 'AUDIO_INVALID');
  if (!base64) throw new ServiceError(400, 'AUDIO_EMPTY');
  return new File([Buffer.from(base64, 'base64')], `voice.${ENDINGS[type] ?? 'webm'}`, { type });
}

/** Turns a voice note into text, where the service has a model for it. A recording is never kept. */
export async function transcribe(
  server: ModelServer | undefined,
  { audioDataUrl, locale }: { audioDataUrl: string; locale: string },
): Promise<string> {
  if (!server?.voiceModel) throw new ServiceError(503, 'AI_PROVIDER_NOT_CONFIGURED');
  const body = new FormData();
  body.set('file', recordingOf(audioDataUrl));
  body.set('model', server.voiceModel);
  body.set('language', locale.split('-')[0] ?? 'zh');
  const request = {
    path: '/audio/transcriptions',
    body,
    signal: new AbortController().signal,
    deadline: DEADLINE_MS,
  };
  const reply = await askModelServer(server, request).catch((error) => {
    if (!(error instanceof ModelFailure)) throw error;
    console.warn(`The voice model is of no use: ${error.message}.`);
    throw new ServiceError(502, 'AI_TRANSCRIPTION_TIMEOUT');
  });
  const text = replySchema.safeParse(reply).data?.text.trim();
  if (!text) throw new ServiceError(502, 'AI_TRANSCRIPTION_INVALID_RESPONSE');
  return text.slice(0, 10_000);
}
