import { useEffect, useState } from 'react';
import { watchForeground } from '@/platform/foreground';
import { openMicrophone } from '@/platform/microphone';
import { soundDataUrl } from '@/platform/recordedSound';
import { discardTemporaryFile } from '@/platform/temporaryFiles';
import { usePreferences } from '@/preferences';
import { requestAssistantTranscription } from '../service/transcription';
import { voiceFailure } from './voiceFailure';
import { voiceMime } from './voiceMime';
import { createVoiceNote, type VoiceNote, type VoiceNoteHost } from './voiceNote';

const createNote = (): VoiceNote =>
  createVoiceNote({
    openMicrophone,
    read: (uri) => soundDataUrl(uri, voiceMime),
    transcribe: requestAssistantTranscription,
    discard: discardTemporaryFile,
    watchForeground,
  });

/** The voice note of a screen. It changes many times a second: follow only what is shown of it. */
export function useVoiceNote(active: boolean, onText: VoiceNoteHost['onText']): VoiceNote {
  const { zone, timeFormat } = usePreferences();
  const [note] = useState(createNote);
  useEffect(() => note.open(), [note]);
  useEffect(
    () => note.follow({ active, onText, failureText: (error) => voiceFailure(error, { zone, timeFormat }) }),
    [note, active, onText, zone, timeFormat],
  );
  return note;
}
