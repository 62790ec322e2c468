import type { SizeClass } from '@/theme';

export type SheetSurface = 'panel' | 'cardPage' | 'embedded' | 'card' | 'overlay';

export type OverlayShape = 'bottom' | 'dialog' | 'fullScreen' | 'push';

export interface SheetForm {
  fullScreen: boolean;
  push: boolean;
  card: boolean;
  embedded: false | string;
}

/** What draws a sheet: the panel or card that it lies in, the page itself, or a window of its own. */
export function surfaceOf(sheet: SheetForm, place: { inPanel: boolean; inCard: boolean }): SheetSurface {
  if (place.inPanel && !sheet.push && !sheet.embedded && !sheet.fullScreen) return 'panel';
  if (place.inCard && sheet.push) return 'cardPage';
  if (sheet.embedded) return 'embedded';
  return sheet.card ? 'card' : 'overlay';
}

export function overlayShape(sheet: SheetForm, sizeClass: SizeClass): OverlayShape {
  if (sheet.push) return 'push';
  if (sheet.fullScreen) return 'fullScreen';
  return sizeClass === 'regular' ? 'dialog' : 'bottom';
}

/** Whether the surface takes all the room there is, in place of sizing to its content. */
export const fillsRoom = ({ fullScreen, push, card, embedded }: SheetForm): boolean =>
  fullScreen || push || card || embedded !== false;

export type DismissButton = 'close' | 'back' | 'leave' | 'none';

/** The header's way out: an x at the end, an arrow or an x at the start, or none. */
export function dismissButton(
  sheet: SheetForm & { backMode?: 'back' | 'close'; confirmation: boolean },
): DismissButton {
  const mode = sheet.backMode ?? (sheet.push || sheet.embedded ? 'back' : 'close');
  const fills = fillsRoom(sheet);
  if ((!fills || sheet.card) && mode === 'close' && !sheet.confirmation) return 'close';
  if (!fills) return 'none';
  return mode === 'back' ? 'back' : 'leave';
}

export type WideSize = 'regular' | 'large' | 'extraLarge';

const cardWidths: Record<WideSize, number> = { regular: 540, large: 720, extraLarge: 880 };

/** The box of a card in a large window. */
export const cardBox = (size: WideSize, window: { width: number; height: number }) => ({
  width: Math.min(cardWidths[size], window.width - 48),
  height: Math.min(window.height - 80, 860),
});

export interface Step {
  key: string;
  depth: number;
  /** Where the current content came from: 1 deeper, -1 back, 0 beside. */
  direction: number;
}

/** The step after new content has come; the same step while its key stays. */
export const nextStep = (step: Step, key: string, depth: number): Step =>
  step.key === key ? step : { key, depth, direction: Math.sign(depth - step.depth) };
