import { act, renderHook } from '@testing-library/react';
import { AccessibilityInfo, DeviceEventEmitter } from 'react-native';
import { expect, it, vi } from 'vitest';
import { useSystemReducedMotion } from './useSystemReducedMotion';

it.each([
  ['a change that comes before the answer stands', [true], true],
  ['without a change the answer stands', [], false],
])('%s', async (_case, changes, result) => {
  let answer = (_reduced: boolean): void => undefined;
  vi.spyOn(AccessibilityInfo, 'isReduceMotionEnabled').mockReturnValue(
    new Promise((resolve) => {
      answer = resolve;
    }),
  );
  const listen = vi
    .spyOn(AccessibilityInfo, 'addEventListener')
    .mockReturnValue(DeviceEventEmitter.addListener('none', () => undefined));
  const { result: hook } = renderHook(useSystemReducedMotion);
  const listener = listen.mock.lastCall?.[1] ?? expect.unreachable();
  for (const change of changes) act(() => Reflect.apply(listener, undefined, [change]));
  await act(async () => answer(false));
  expect(hook.current).toBe(result);
});
