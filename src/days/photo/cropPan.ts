import type { DayPhotoFrame } from '@/core';
import { photoGeometry } from '@/dayArt';

interface Size {
  width: number;
  height: number;
}

interface Moved {
  x: number;
  y: number;
}

const inRange = (value: number): number => {
  'worklet';
  return Math.min(1, Math.max(-1, value));
};

/** Where a drag leaves a photo in its box: it follows the finger, and an edge stops at the box's own. */
export function movedPhoto(box: Size, frame: DayPhotoFrame, start: Moved, by: Moved): Moved {
  'worklet';
  const { width, height } = photoGeometry(box.width, box.height, frame);
  const [across, down] = [(width - box.width) / 2, (height - box.height) / 2];
  return {
    x: across > 0 ? inRange(start.x + by.x / across) : 0,
    y: down > 0 ? inRange(start.y + by.y / down) : 0,
  };
}
