import { render, screen } from '@testing-library/react';
import { expect, it } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { Field } from './Field';
import { pageEdges } from './Page';

it('keeps clear of the system bars on the sides that a page asks for', () => {
  expect(pageEdges({})).toEqual(['top']);
  expect(pageEdges({ bleedBottom: true, bleedTop: true })).toEqual([]);
  expect(pageEdges({ fullWidth: true }).sort()).toEqual(['bottom', 'left', 'right', 'top']);
  expect(pageEdges({ fullWidth: true, bleedBottom: true, bleedTop: true })).toEqual(['left', 'right']);
});

it('a field is spoken by its own label unless it is given another', () => {
  render(
    <>
      <Field label="标题" hideLabel />
      <Field label="备注" accessibilityLabel="客户备注" />
    </>,
    { wrapper: AppWindow },
  );
  expect(screen.queryByText('标题')).toBeNull();
  screen.getByRole('textbox', { name: '标题' });
  screen.getByRole('textbox', { name: '客户备注' });
});
