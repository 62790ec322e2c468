import { AudioModule } from 'expo-audio';
import { Directory, Paths } from 'expo-file-system';
import { recordingOptions } from './recordedSound';

let isFirst = true;

/** The library never deletes its recordings: one that the end of the app cut short lies there until the next run. */
const forgetEarlierRun = (): void => {
  if (!isFirst) return;
  isFirst = false;
  const recordings = new Directory(Paths.cache, 'Audio');
  if (recordings.exists) recordings.delete();
};

export const createSoundRecorder = () => {
  forgetEarlierRun();
  return new AudioModule.AudioRecorder(recordingOptions);
};
