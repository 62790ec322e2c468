import { type ShareFormat, shareFormats } from '@/dayArt';

export const formatRatio = (format: ShareFormat): number =>
  shareFormats[format].width / shareFormats[format].height;

/** The stage of a phone's share sheet, and the picture on it. */
export function shareStageLayout(windowWidth: number, windowHeight: number, format: ShareFormat) {
  const ratio = formatRatio(format);
  const stageHeight = Math.max(260, Math.min(392, windowHeight - 440));
  const height = Math.min(stageHeight - 72, (windowWidth - 112) / ratio, 240 / ratio);
  return { stageHeight, width: height * ratio, height };
}
