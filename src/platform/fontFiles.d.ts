declare module '*.ttf' {
  /** The asset's number. */
  const font: number;
  export default font;
}
