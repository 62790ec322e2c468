/*
 * Pins the raw score, normalised score and positions that `rummage.single` gives, then the queries
 * that must find nothing, and last the effect of a remapped character.
 */
import { afterEach, describe, expect, it } from 'vitest';
import { rummage } from '.';

afterEach(() => rummage.cleanup());

describe('single', () => {
  // Columns: query, text, raw score, normalised score, positions. «ac» in «abc» has one gap: -2
  // for the position after it and -13 for the gap, times 1000 because c starts no word, then -0.5
  // twice for the unmatched character, so -15001. In «a b» the b starts a word, which leaves -16.
  it.each([
    ['ab', 'ab', 0, 1, [0, 1]],
    ['Cafe', 'café', 0, 1, [0, 1, 2, 3]],
    ['abc', 'abcx', -0.505, 0.9651, [0, 1, 2]],
    ['abc', 'xabc', -16.55, 0.769, [1, 2, 3]],
    ['ac', 'abc', -15001, 0.35837, [0, 2]],
    ['ab', 'a b', -16, 0.77138, [0, 2]],
    ['mt', 'myTeam', -19, 0.75924, [0, 2]],
    ['会议', '周一会议', -0.536, 0.96337, [2, 3]],
    ['a', 'banana', -205, 0.59698, [1]],
    ['b', 'banana', -5, 0.85176, [0]],
    ['-', '2024—2025', -11.2, 0.79652, [4]],
    ['cafe', 'CAFÉ au lait', -2.00692, 0.90745, [0, 1, 2, 3]],
    ['team', 'Monday team gathering', -4.563322, 0.85776, [7, 8, 9, 10]],
    ['gat team', 'Monday team gathering', -16.970661, 0.76722, [7, 8, 9, 10, 12, 13, 14]],
    ['team mon', 'Monday team gathering', -20.826661, 0.75275, [0, 1, 2, 7, 8, 9, 10]],
    ['六', '一二三四五六七八九十'.repeat(3), -329, 0.56697, [5]],
  ])('grades «%s» in «%s»', (query, text, raw, score, positions) => {
    for (const result of [rummage.single(query, text), rummage.single(query, rummage.prepare(text))]) {
      expect(result?._score).toBeCloseTo(raw, 5);
      expect(result?.score).toBeCloseTo(score, 5);
      expect(result?.indexes).toEqual(positions);
    }
  });

  // Blank queries trim to nothing, and «ba» fails because units must occur in order.
  it.each([
    ['', 'a'],
    ['a', ''],
    ['  ', 'a b'],
    ['z', 'abc'],
    ['ba', 'abc'],
    ['会', 'abc'],
  ])('does not find «%s» in «%s»', (query, text) => {
    expect(rummage.single(query, text)).toBeNull();
  });
});

it('matches a character as the one it is mapped to', () => {
  expect(rummage.single('b☆', 'ab★')).toBeNull();
  rummage.remap({ '★': '☆' });
  expect(rummage.single('b☆', 'ab★')?.indexes).toEqual([1, 2]);
});
