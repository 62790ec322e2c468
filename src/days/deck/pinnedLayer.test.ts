import { describe, expect, it } from 'vitest';
import { pinnedLayer, pinnedSwipeCommits } from './pinnedLayer';

const WIDTH = 342;

describe('a deck of cards', () => {
  it('shows two cards below the first one, each ten points lower, and hides the others', () => {
    const stack = [0, 1, 2, 3].map((place) => pinnedLayer(place, 4, 0, WIDTH, 1));
    const lowerEdges = stack.map(({ y, scale }) => Math.round(y + (280 * (1 + scale)) / 2 - 280));
    expect(lowerEdges.slice(0, 3)).toEqual([0, 10, 20]);
    expect(stack.map(({ opacity }) => Number(opacity.toFixed(2)))).toEqual([1, 0.85, 0.7, 0]);
    expect(stack.map(({ foregroundOpacity }) => foregroundOpacity)).toEqual([1, 0, 0, 0]);
  });

  it.each([2, 3, 5])('of %i looks the same after a move as before the next one', (count) => {
    const shown = (place: number, progress: number, direction: number) => {
      const { opacity, foregroundOpacity, x, y, scale } = pinnedLayer(
        place,
        count,
        progress,
        WIDTH,
        direction,
      );
      // A card that can't be seen may be anywhere.
      const pose = opacity === 0 ? [opacity] : [opacity, foregroundOpacity, x, y, scale];
      return pose.map((value) => Number(value.toFixed(6)) + 0);
    };
    for (let place = 0; place < count; place++) {
      expect(shown(place, 0, 1)).toEqual(shown(place, 0, -1));
      expect(shown(place, 1, 1)).toEqual(shown((place + count - 1) % count, 0, 1));
      expect(shown(place, 1, -1)).toEqual(shown((place + 1) % count, 0, -1));
    }
  });
});

it.each([
  ['a slow drag over a fifth of the width', -0.21 * WIDTH, 0, false],
  ['a slow drag beyond that', -0.23 * WIDTH, 0, true],
  ['a flick', -13, -700, true],
  ['a flick against the drag', -13, 700, false],
  ['a twitch', -11, -2000, false],
])('%s: the move completes: %s', (_, distance, velocity, commits) => {
  expect(pinnedSwipeCommits(distance, velocity, WIDTH)).toBe(commits);
});
