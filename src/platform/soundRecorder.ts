import { AudioModule } from 'expo-audio';
import { recordingOptions } from './recordedSound';

export const createSoundRecorder = () => new AudioModule.AudioRecorder(recordingOptions);
