import type { AudioRecorder } from 'expo-audio';

export type SoundRecorder = Pick<
  AudioRecorder,
  'prepareToRecordAsync' | 'record' | 'stop' | 'uri' | 'getStatus' | 'release'
>;

export interface MicrophonePermission {
  granted: boolean;
  status: 'granted' | 'denied' | 'undetermined';
  canAskAgain: boolean;
}

export interface Microphone {
  getRecordingPermissionsAsync(): Promise<MicrophonePermission>;
  requestRecordingPermissionsAsync(): Promise<MicrophonePermission>;
  /** The phone's sound must be set for recording, and back after it. */
  setRecording(allowed: boolean): Promise<void>;
  createRecorder(): SoundRecorder;
}

/** The library comes with the first recording: most visits need none. */
export async function openMicrophone(): Promise<Microphone> {
  const [
    { getRecordingPermissionsAsync, requestRecordingPermissionsAsync, setAudioModeAsync },
    { createSoundRecorder },
  ] = await Promise.all([import('expo-audio'), import('./soundRecorder')]);
  return {
    getRecordingPermissionsAsync,
    requestRecordingPermissionsAsync,
    setRecording: (allowed) =>
      setAudioModeAsync(
        allowed ? { allowsRecording: true, playsInSilentMode: true } : { allowsRecording: false },
      ),
    createRecorder: createSoundRecorder,
  };
}
