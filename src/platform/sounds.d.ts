declare module '*.wav' {
  /** The number under which the app's bundle knows the file. */
  const sound: number;
  export default sound;
}
