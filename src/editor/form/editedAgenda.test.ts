import { expect, it } from 'vitest';
import { randomChain } from './testChain';

const CASES = 60;
const DEEDS = 8;

/** What the app may rightly refuse; nothing has changed then. */
const REFUSED =
  /cannot follow this move|occurrence changes no longer match|no occurrence on the chosen date|不在重复规则内|完全相同的时间|不能早于开始日期|提前时间须在|设在每次开始之前/;

it('shows after random edits what a paper agenda would', () => {
  let done = 0;
  const refused = new Set<string>();
  for (let seed = 1; seed <= CASES; seed++) {
    const { deeds, difference, refused: reasons } = randomChain(seed, DEEDS);
    expect(difference, [`seed ${seed}`, ...deeds].join('\n')).toBeNull();
    for (const reason of reasons) refused.add(reason);
    done += deeds.length;
  }
  expect(done).toBeGreaterThan(3 * CASES);
  expect([...refused].filter((reason) => !REFUSED.test(reason))).toEqual([]);
});
