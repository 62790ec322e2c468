import { expect, it } from 'vitest';
import { slotRectangle } from './landingCard';

it('a card stands where its block or marker would', () => {
  const block = { shape: 'block', day: 1, top: 650, height: 68, column: 1, columns: 2 } as const;
  expect(slotRectangle(block, 3, 100)).toEqual({ x: 452, y: 650, width: 46, height: 68 });
  const dot = { shape: 'dot', day: 0, top: 600, left: 44 } as const;
  expect(slotRectangle(dot, 3, 100)).toEqual({ x: 344, y: 600, width: 24, height: 24 });
});
