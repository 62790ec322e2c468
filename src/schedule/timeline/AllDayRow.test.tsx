import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, it } from 'vitest';
import { day } from '@/core/testItems';
import { AppWindow } from '@/testing/AppWindow';
import { AllDayRow } from './AllDayRow';

const entries = ['生日', '纪念日'].map((title) => ({ kind: 'day' as const, day: day({ id: title, title }) }));

const Row = () => {
  const [expanded, setExpanded] = useState(false);
  return (
    <AllDayRow
      frame={{ count: 1, columnWidth: 300, style: [] }}
      startInset={40}
      columns={[{ date: '2027-03-10', visible: true, entries }]}
      expanded={expanded}
      onToggle={() => setExpanded(!expanded)}
      isRinged={() => false}
      onDay={() => undefined}
      onOpen={() => undefined}
    />
  );
};

it('leaves the keyboard on the button that shows more and fewer', () => {
  render(<Row />, { wrapper: AppWindow });
  const toggle = screen.getByRole('button', { expanded: false });
  toggle.focus();
  fireEvent.click(toggle);
  expect(document.activeElement).toBe(screen.getByRole('button', { expanded: true }));
});
