import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { PressableOpacity } from './pressFeedback';

it('dims over an opacity of its own while pressed', () => {
  const onPressIn = vi.fn();
  render(<PressableOpacity role="button" style={{ opacity: 0.5 }} onPressIn={onPressIn} />);
  const button = screen.getByRole('button');
  fireEvent.keyDown(button, { key: 'Enter' });
  expect([button.style.opacity, onPressIn.mock.calls.length]).toEqual(['0.6', 1]);
  fireEvent.keyUp(button, { key: 'Enter' });
  expect(button.style.opacity).toBe('0.5');
});
