import { render } from '@testing-library/react';
import { createRef } from 'react';
import type { ScrollView } from 'react-native';
import { expect, it } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { AgendaList } from './AgendaList';

it('a list that becomes the middle one later can be scrolled by the screen', () => {
  const middle = createRef<ScrollView>();
  const list = (scrollRef?: typeof middle) => (
    <AgendaList
      date="2026-01-05"
      items={[]}
      days={[]}
      filter="all"
      onFilter={() => undefined}
      onOpen={() => undefined}
      onDay={() => undefined}
      blocked={() => false}
      scrollRef={scrollRef}
    />
  );
  const { rerender } = render(list(), { wrapper: AppWindow });
  rerender(list(middle));
  expect(middle.current).not.toBeNull();
  rerender(list());
  expect(middle.current).toBeNull();
});
