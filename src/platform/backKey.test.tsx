import { fireEvent } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { onBackKey } from './backKey';

it('in the browser the escape key goes back, unless it ends the suggestions of an input method', () => {
  const goBack = vi.fn(() => true);
  const stop = onBackKey(goBack);
  fireEvent.keyDown(document, { key: 'Escape', isComposing: true });
  fireEvent.keyUp(document, { key: 'Escape' });
  expect(goBack).not.toHaveBeenCalled();
  fireEvent.keyDown(document, { key: 'Escape' });
  fireEvent.keyUp(document, { key: 'Escape' });
  expect(goBack).toHaveBeenCalledOnce();
  stop();
});
