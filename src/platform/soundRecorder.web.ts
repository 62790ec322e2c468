import { AudioRecorderWeb } from 'expo-audio/build/AudioRecorder.web';
import { recordingOptions } from './recordedSound.web';

/** In the browser the library has its recorder under another name, which its types don't tell. */
export const createSoundRecorder = () => new AudioRecorderWeb(recordingOptions);
