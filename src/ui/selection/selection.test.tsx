import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { Text } from '../text';
import { InlineCheckbox, SegmentedControl, SelectionCard, Toggle, ValueSlider } from '.';

it.each([
  [{ readOnly: true }, '1'],
  [{ disabled: true }, '0.5'],
])('a card that is %j takes no press and has the opacity %s', (state, opacity) => {
  const choose = vi.fn();
  render(
    <SelectionCard label="到时提醒" selected onPress={choose} {...state}>
      <Text>到时</Text>
    </SelectionCard>,
    { wrapper: AppWindow },
  );
  const mark = screen.getByRole('radio', { name: '到时提醒' });
  fireEvent.click(mark);
  fireEvent.click(screen.getByText('到时'));
  expect(choose).not.toHaveBeenCalled();
  expect(mark.getAttribute('aria-disabled')).toBe('true');
  expect(getComputedStyle(mark).opacity).toBe(opacity);
});

it('the space key presses a checkbox, and only the checkbox', () => {
  const check = vi.fn();
  const open = vi.fn();
  render(
    <SelectionCard label="例会" selected={false} onPress={open}>
      <InlineCheckbox label="全选" checked="mixed" onPress={check} />
    </SelectionCard>,
    { wrapper: AppWindow },
  );
  fireEvent.keyDown(screen.getByRole('checkbox', { name: '全选' }), { key: ' ' });
  expect([check.mock.calls.length, open.mock.calls.length]).toEqual([1, 0]);
});

it('tells the new value of each control', () => {
  const onChange = vi.fn();
  render(
    <>
      <SegmentedControl value="list" options={[{ value: 'list', label: '列表' }]} onChange={onChange} />
      <Toggle accessibilityLabel="触感" value onValueChange={onChange} />
      <ValueSlider label="模糊" value={0.5} onChange={onChange} />
    </>,
    { wrapper: AppWindow },
  );
  fireEvent.click(screen.getByRole('button', { name: '列表' }));
  fireEvent.click(screen.getByRole('switch', { name: '触感' }));
  fireEvent.change(screen.getByRole('slider', { name: '模糊' }), { target: { value: '0.51' } });
  expect(onChange.mock.calls.flat()).toEqual(['list', false, 0.51]);
});
