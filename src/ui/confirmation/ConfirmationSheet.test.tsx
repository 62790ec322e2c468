import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { ConfirmationSheet } from '.';

it.each([
  [{}, '删除', '正在删除…'],
  [{ confirmLabel: '退出' }, '退出', '退出'],
  [{ confirmLabel: '退出', busyLabel: '正在退出' }, '退出', '正在退出'],
])('with %j it asks by %s and is busy as %s', async (labels, asking, busy) => {
  const onConfirm = vi.fn();
  const onCancel = vi.fn();
  const question = (isBusy: boolean) => (
    <ConfirmationSheet title="确定吗？" {...labels} busy={isBusy} onConfirm={onConfirm} onCancel={onCancel} />
  );
  const { rerender } = render(question(false), { wrapper: AppWindow });
  fireEvent.click(await screen.findByRole('button', { name: asking }));
  expect(onConfirm).toHaveBeenCalledOnce();
  rerender(question(true));
  fireEvent.click(screen.getByRole('button', { name: busy }));
  fireEvent.click(screen.getByRole('button', { name: '取消' }));
  fireEvent.keyUp(document, { key: 'Escape' });
  expect(onConfirm).toHaveBeenCalledOnce();
  expect(onCancel).not.toHaveBeenCalled();
});
