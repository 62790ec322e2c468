import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { Text } from '../text';
import { PageBoundary } from './PageBoundary';

const page = { date: 'unreadable' };
const Customer = () => <Text>{new Date(page.date).toISOString()}</Text>;

it('a page that fails leaves the others, and can be tried again', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => undefined); // React tells of the fault
  render(
    <AppWindow>
      <PageBoundary>
        <Customer />
      </PageBoundary>
      <PageBoundary>
        <Text>日程</Text>
      </PageBoundary>
    </AppWindow>,
  );
  expect(await screen.findByText('无法显示此页面，请重试。')).toBeTruthy();
  expect(screen.getByText('日程')).toBeTruthy();
  page.date = '2026-12-24';
  fireEvent.click(screen.getByText('重试'));
  expect(screen.getByText(/2026-12-24/)).toBeTruthy();
});
