import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { Text } from 'react-native';
import { expect, it, vi } from 'vitest';
import { CalendarNavigationProvider, useCalendarNavigation } from '@/items';
import { AppWindow } from '@/testing/AppWindow';
import { InPanel, PanelStoreContext, Sheet, SheetPresence, usePanelHasOpen } from '@/ui';
import { useStableCallback } from '../useStableCallback';
import { SidePanel } from './SidePanel';
import { useSidePanel } from './useSidePanel';

const exited = vi.fn();

const Panel = ({ docked }: { docked: boolean }) => {
  const { store, afterPanelBack, closeAll } = useSidePanel();
  const [shown, setShown] = useState(false);
  const [additions, setAdditions] = useState(0);
  const add = useStableCallback(() => {
    if (!shown) setAdditions(additions + 1);
    setShown(true);
  });
  const open = usePanelHasOpen(store);
  const { panelOpen, closePanel } = useCalendarNavigation();
  return (
    <PanelStoreContext value={store}>
      <Text onPress={() => afterPanelBack(add)}>新建</Text>
      <Text onPress={() => closePanel.current?.()}>{panelOpen ? '暗' : '亮'}</Text>
      <SidePanel docked={docked} open={open} store={store} root={<Text>今天</Text>} onDismiss={closeAll} />
      <InPanel>
        <SheetPresence value={shown}>
          {() => (
            <Sheet
              key={additions}
              visible
              title={additions > 1 ? '再建日程' : '新建日程'}
              onClose={() => setShown(false)}
              onExited={exited}
            />
          )}
        </SheetPresence>
      </InPanel>
    </PanelStoreContext>
  );
};

const panel = (docked: boolean) => (
  <CalendarNavigationProvider>
    <Panel docked={docked} />
  </CalendarNavigationProvider>
);

it('comes over the content with a page, darkens the tabs, and lets the page leave properly', async () => {
  render(panel(false), { wrapper: AppWindow });
  expect(screen.queryByText('今天')).toBeNull();
  fireEvent.click(screen.getByText('新建'));
  await screen.findByRole('heading', { name: '新建日程' });
  fireEvent.click(await screen.findByText('暗'));
  await waitFor(() => expect(exited).toHaveBeenCalledOnce());
  await waitFor(() => expect(screen.queryByText('新建日程')).toBeNull());
  expect(screen.queryByText('今天')).toBeNull();
  expect(screen.getByText('亮')).toBeTruthy();
});

it('keeps its page when a wider window docks it', async () => {
  const { rerender } = render(panel(false), { wrapper: AppWindow });
  fireEvent.click(screen.getByText('新建'));
  const page = await screen.findByRole('heading', { name: '新建日程' });
  rerender(panel(true));
  await screen.findByText('亮');
  expect(screen.getByRole('heading', { name: '新建日程' })).toBe(page);
});

it('what waited for a page to close finds it closed', async () => {
  render(panel(true), { wrapper: AppWindow });
  fireEvent.click(screen.getByText('新建'));
  await screen.findByRole('heading', { name: '新建日程' });
  fireEvent.click(screen.getByText('新建'));
  await screen.findByRole('heading', { name: '再建日程' });
});
