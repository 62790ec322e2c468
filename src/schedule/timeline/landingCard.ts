import { type LandingCard, type LandingSlot, PILL_SIZE } from '@/items';

export interface CardRectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Where a slot stands on the timeline's track. */
export function slotRectangle(slot: LandingSlot, offset: number, columnWidth: number): CardRectangle {
  const columnStart = (offset + slot.day) * columnWidth;
  if (slot.shape === 'dot') {
    return { x: columnStart + slot.left, y: slot.top, width: PILL_SIZE, height: PILL_SIZE };
  }
  const width = columnWidth / slot.columns;
  return { x: columnStart + slot.column * width + 2, y: slot.top, width: width - 4, height: slot.height };
}

/** A card's look on its way: entering ones grow and appear, leaving ones shrink and vanish. */
export function cardLook(kind: LandingCard['kind'], part: number): { opacity: number; scale: number } {
  'worklet';
  if (kind === 'enter') return { opacity: part, scale: 0.96 + 0.04 * part };
  return kind === 'exit' ? { opacity: 1 - part, scale: 1 - 0.04 * part } : { opacity: 1, scale: 1 };
}
