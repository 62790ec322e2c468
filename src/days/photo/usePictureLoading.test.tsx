import { act, renderHook } from '@testing-library/react';
import { expect, it } from 'vitest';
import { usePictureLoading } from './usePictureLoading';

it('a picture that failed stays failed until it is tried again, whatever else is drawn anew', () => {
  const { result, rerender } = renderHook(({ picture }) => usePictureLoading(picture), {
    initialProps: { picture: 'file:///a.jpg' },
  });
  const { onReady } = result.current;
  act(() => result.current.onError());
  rerender({ picture: 'file:///a.jpg' });
  expect(result.current.hasFailed).toBe(true);
  act(() => result.current.tryAgain());
  expect(result.current.hasFailed).toBe(false);
  // The first drawing says nothing about the second.
  act(() => onReady());
  expect(result.current.isReady).toBe(false);
});
