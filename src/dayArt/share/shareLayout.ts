export type ShareTemplate = 'classic' | 'minimal' | 'editorial';

export type ShareAlignment = 'left' | 'right';

type Align = ShareAlignment | 'center';

/** The order in which they are offered. */
export const shareTemplates: readonly ShareTemplate[] = ['classic', 'minimal', 'editorial'];

/** Places are in points from the top of a picture. */
export interface ShareLayout {
  scale: number;
  numberTop: number;
  labelTop: number;
  titleTop: number;
  dateTop: number;
}

export interface ShareTextLayout {
  contentAlign: Align;
  dateAlign: Align;
  signatureAlign: Align;
  /** The middle of the signature. */
  signatureY: number;
  signatureOffsetX: number;
  signatureOffsetY: number;
  /** Date and signature share a line. */
  square: boolean;
}

const DATE_TOP = 254;
const DATE_HEIGHT = 17;

function shareScale(width: number, height: number): number {
  const ratio = height / width;
  const factor = ratio < 1.1 ? 0.72 : ratio < 1.4 ? 0.86 : 1;
  return (width / 345) * factor;
}

const isSquare = (width: number, height: number): boolean => height / width < 1.1;

const numberPlace = (width: number, height: number): number =>
  height * (isSquare(width, height) ? 0.34 : 0.33);

/** From top to bottom: what stands where on a share picture. */
export function shareLayout(width: number, height: number, template: ShareTemplate = 'classic'): ShareLayout {
  const scale = shareScale(width, height);
  const numberTop = numberPlace(width, height);
  return {
    scale,
    numberTop,
    labelTop: numberTop + 114 * scale,
    titleTop: numberTop + (template === 'editorial' ? -50 : 155) * scale,
    dateTop: numberTop + DATE_TOP * scale,
  };
}

/** From side to side: how texts are aligned on a share picture, and where its signature goes. */
export function shareTextLayout(
  width: number,
  height: number,
  template: ShareTemplate,
  alignment: ShareAlignment = 'left',
): ShareTextLayout {
  const scale = shareScale(width, height);
  const square = isSquare(width, height);
  const editorial = template === 'editorial';
  const contentAlign = editorial ? alignment : 'center';
  const dateAlign = square && !editorial ? 'left' : contentAlign;
  const signatureOffsetY = editorial ? 4 * scale : 0;
  return {
    contentAlign,
    dateAlign,
    signatureAlign: dateAlign === 'left' ? 'right' : dateAlign === 'right' ? 'left' : 'center',
    signatureY: square
      ? numberPlace(width, height) + (DATE_TOP + DATE_HEIGHT / 2) * scale
      : height * 0.94 - 5 * scale + signatureOffsetY,
    signatureOffsetX: editorial ? -4 * scale : 0,
    signatureOffsetY,
    square,
  };
}

export const shareBrandMetrics = (scale: number) => ({ iconSize: 14 * scale, gap: 4 * scale });
