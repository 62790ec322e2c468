import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { DiscardGuard } from '.';

interface Attempt {
  data: { action: { type: string } };
}

const router = vi.hoisted(() => ({
  dispatch: vi.fn(),
  isFocused: () => true,
  tryToLeave: (_attempt: Attempt): void => undefined,
}));

vi.mock('expo-router/react-navigation', () => ({
  useNavigation: () => router,
  usePreventRemove: (isBlocked: boolean, onBlocked: (attempt: Attempt) => void) => {
    router.tryToLeave = (attempt) => (isBlocked ? onBlocked(attempt) : router.dispatch(attempt.data.action));
  },
}));

const back = { type: 'GO_BACK' };
const leave = () => waitFor(() => router.tryToLeave({ data: { action: back } }));
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));

beforeEach(() => router.dispatch.mockClear());

it('asks at every attempt, and lets the page go only when told to', async () => {
  render(<DiscardGuard dirty />, { wrapper: AppWindow });
  await leave();
  await press('继续编辑');
  await waitFor(() => expect(screen.queryByText('放弃更改？')).toBeNull());
  expect(router.dispatch).not.toHaveBeenCalled();
  await leave();
  await press('放弃更改');
  expect(router.dispatch).toHaveBeenCalledExactlyOnceWith(back);
});

it('asks by the title of a new record, and no more once it is saved', async () => {
  const guard = (dirty: boolean) => <DiscardGuard dirty={dirty} discardNew="放弃新建客户？" />;
  const { rerender } = render(guard(true), { wrapper: AppWindow });
  await leave();
  await screen.findByText('放弃新建客户？');
  screen.getByRole('button', { name: '放弃' });
  rerender(guard(false));
  await waitFor(() => expect(screen.queryByText('放弃新建客户？')).toBeNull());
  rerender(guard(true));
  expect(screen.queryByText('放弃新建客户？')).toBeNull();
});

it("asks before the browser's back button leaves, and stays at the page's address", async () => {
  const go = vi.spyOn(window.history, 'go').mockReturnValue();
  const follow = vi.fn();
  window.addEventListener('popstate', follow);
  window.history.replaceState(null, '', '/customers/new');
  render(<DiscardGuard dirty />, { wrapper: AppWindow });
  window.history.replaceState(null, '', '/customers');
  window.dispatchEvent(new PopStateEvent('popstate'));
  expect(go).toHaveBeenLastCalledWith(1);
  window.dispatchEvent(new PopStateEvent('popstate'));
  await press('放弃更改');
  expect(go).toHaveBeenLastCalledWith(-1);
  expect(follow).not.toHaveBeenCalled();
  window.dispatchEvent(new PopStateEvent('popstate'));
  expect(follow).toHaveBeenCalledOnce();
});
