import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { WelcomeCodeInput } from './WelcomeCodeInput';

it('hands on the first six digits of what is pasted', async () => {
  const onChange = vi.fn();
  render(<WelcomeCodeInput value="" onChange={onChange} editable onSubmit={vi.fn()} />, {
    wrapper: AppWindow,
  });
  const input = await screen.findByLabelText('6 位验证码');
  fireEvent.change(input, { target: { value: '验证码 12-34 5678' } });
  expect(onChange).toHaveBeenCalledWith('123456');
});
