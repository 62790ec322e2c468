import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, it, vi } from 'vitest';
import type { RepeatRule } from '@/core';
import { event } from '@/core/testItems';
import type { FormKeeper } from '@/items';
import { AppWindow } from '@/testing/AppWindow';
import { RepeatSelection } from './RepeatSelection';

const onChange = vi.fn<(rule: RepeatRule) => void>();

const Form = ({ keeper }: { keeper?: FormKeeper }) => {
  const [rule, setRule] = useState<RepeatRule>({ frequency: 'none' });
  const [date, setDate] = useState('2026-03-11');
  return (
    <RepeatSelection
      keeper={keeper}
      value={rule}
      date={date}
      edit={{
        said: { repeat: rule, date, shown: date },
        scope: 'series',
        itemWith: (repeat, date) => ({ item: event({ repeat, date }) }),
      }}
      timeZone="Asia/Shanghai"
      color={{ background: '#fff', text: '#000' }}
      startMinute={540}
      duration={60}
      allDay={false}
      itemType="event"
      onChange={(next) => {
        onChange(next);
        setRule(next);
      }}
      onDateChange={setDate}
    />
  );
};

/** Presses a button of the page on top, or of one below it. */
const press = async (name: string | RegExp, place = -1) => {
  const buttons = await screen.findAllByRole('button', { name });
  fireEvent.click(buttons.at(place) ?? document.body);
};

it('hands a rule to its form only when it is done', async () => {
  render(<Form />, { wrapper: AppWindow });
  await press('重复，不重复');
  await press('每周');
  await press('每月');
  await press('每月 20 日');
  await press('保存规则');
  await press('返回', 0);
  await screen.findByText('放弃编辑重复规则？');
  await press('继续编辑');
  expect(onChange).not.toHaveBeenCalled();

  await press('完成');
  const [[rule] = []] = onChange.mock.calls;
  expect(rule?.patterns).toMatchObject([
    {
      recurrence: { frequency: 'monthly', interval: 1, on: { kind: 'dates', dates: [11, 20] } },
      times: [{ startMinute: 540, duration: 60 }],
    },
  ]);
  expect(rule?.patterns?.[0]?.recurrence).not.toHaveProperty('weekdays');
  await screen.findByRole('button', { name: /^重复，每月/ });
});

it('takes a rule away again after asking', async () => {
  render(<Form />, { wrapper: AppWindow });
  await press('重复，不重复');
  await press('每周');
  await press('保存规则');
  await press('停止重复');
  await screen.findByText('将只保留当前日期和时间的一次。');
  await press('停止重复');
  await press('完成');
  expect(onChange).toHaveBeenLastCalledWith({ frequency: 'none' });
});

it('a rule that is being edited outlives a new layout of its form', async () => {
  const keeper: FormKeeper = new Map();
  const { rerender } = render(<Form key="phone" keeper={keeper} />, { wrapper: AppWindow });
  await press('重复，不重复');
  await press('每月');
  await press('每月 20 日');
  rerender(<Form key="wide" keeper={keeper} />);
  await press('保存规则');
  await press('完成');
  expect(onChange.mock.lastCall?.[0].patterns?.[0]?.recurrence).toMatchObject({
    on: { kind: 'dates', dates: [11, 20] },
  });
});
