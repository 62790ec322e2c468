import { expect, it } from 'vitest';
import { canCopy, copyText } from './clipboard';

it('a phone without a clipboard copies nothing and fails at nothing', async () => {
  expect(canCopy()).toBe(false);
  expect(await copyText('邀请码')).toBe(false);
});
