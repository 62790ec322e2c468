import { fireEvent, render, screen } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { AppWindow } from '@/testing/AppWindow';
import { TimePicker } from '.';

it.each([
  ['24h', 0, '00:00', { 小时: '13', 分钟: '5' }, 785],
  ['12h', 720, '下午12:00', { '上午 / 下午': '0', 分钟: '30' }, 30],
] as const)(
  'in the %s clock the dialog starts at %i and gives the chosen time',
  (format, value, label, choices, minute) => {
    const onChange = vi.fn();
    render(<TimePicker value={value} format={format} onChange={onChange} />, { wrapper: AppWindow });
    const openDialog = () => fireEvent.click(screen.getByRole('button', { name: label }));
    openDialog();
    fireEvent.click(screen.getByText('取消'));
    expect(onChange).not.toHaveBeenCalled();
    openDialog();
    for (const [name, choice] of Object.entries(choices)) {
      fireEvent.change(screen.getByLabelText(name), { target: { value: choice } });
    }
    fireEvent.click(screen.getByText('完成'));
    expect(onChange).toHaveBeenCalledExactlyOnceWith(minute);
  },
);
