import type { Microphone, MicrophonePermission, SoundRecorder } from '@/platform/microphone';

/** Asks for the microphone only where the user has not answered yet. */
export async function getVoiceRecordingPermission(
  audio: Pick<Microphone, 'getRecordingPermissionsAsync' | 'requestRecordingPermissionsAsync'>,
): Promise<MicrophonePermission> {
  const known = await audio.getRecordingPermissionsAsync();
  const isOpen = !known.granted && known.status === 'undetermined' && known.canAskAgain;
  return isOpen ? audio.requestRecordingPermissionsAsync() : known;
}

export interface VoiceRecordingSession {
  readonly alive: boolean;
  readonly isRecording: boolean;
  /** True when recording has begun. */
  start(): Promise<boolean>;
  /** Where the recording is; null when there is none. */
  stop(): Promise<string | null>;
  dispose(): Promise<void>;
}

const ignored = (): undefined => undefined;

/** One use of a recorder, which leaves the phone's sound as it was. */
export function createVoiceRecordingSession(
  recorder: Pick<SoundRecorder, 'prepareToRecordAsync' | 'record' | 'stop' | 'uri'>,
  setRecording: (allowed: boolean) => Promise<void>,
  isActive: () => boolean,
  /** Whoever made the recorder also lets it go, which ends it. */
  ownerReleases = true,
): VoiceRecordingSession {
  let alive = true;
  let isRecording = false;
  let isSet = false;
  const isWanted = (): boolean => alive && isActive();
  const restoreSound = async (): Promise<void> => {
    if (!isSet) return;
    isSet = false;
    await setRecording(false);
  };
  const begin = async (): Promise<boolean> => {
    isSet = true;
    await setRecording(true);
    if (!isWanted()) return false;
    await recorder.prepareToRecordAsync();
    if (isWanted()) {
      recorder.record();
      isRecording = true;
    } else if (!ownerReleases) {
      await recorder.stop().catch(ignored);
    }
    return isRecording;
  };
  return {
    get alive() {
      return alive;
    },
    get isRecording() {
      return isRecording;
    },
    async start() {
      if (!isWanted()) return false;
      try {
        return await begin();
      } finally {
        if (!isRecording) await restoreSound();
      }
    },
    async stop() {
      if (!alive || !isRecording) return null;
      isRecording = false;
      try {
        await recorder.stop();
        return alive ? recorder.uri : null;
      } finally {
        await restoreSound();
      }
    },
    async dispose() {
      alive = false;
      const wasRecording = isRecording;
      isRecording = false;
      if (!ownerReleases && wasRecording) await recorder.stop().catch(ignored);
      await restoreSound().catch(ignored);
    },
  };
}
