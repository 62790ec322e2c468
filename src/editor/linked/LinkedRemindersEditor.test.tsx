import { fireEvent, render, screen } from '@testing-library/react';
import { useState } from 'react';
import { expect, it } from 'vitest';
import type { ScheduleItem } from '@/core';
import { AppWindow } from '@/testing/AppWindow';
import { LinkedRemindersEditor } from './LinkedRemindersEditor';

const Form = ({ startMinute = 540, zone = 'Asia/Shanghai' }) => {
  const [items, setItems] = useState<readonly ScheduleItem[]>([]);
  return (
    <>
      <LinkedRemindersEditor
        items={items}
        onChange={setItems}
        eventTitle="例会"
        date="2026-03-08"
        startMinute={startMinute}
        timeZone={zone}
        repeat={{ frequency: 'none' }}
      />
      <output>{items.map(({ reminderOffsetMinutes }) => reminderOffsetMinutes).join(' ')}</output>
    </>
  );
};

const press = async (name: string | RegExp, role = 'button') => {
  const found = await screen.findAllByRole(role, { name });
  fireEvent.click(found.at(-1) ?? document.body);
};
const kept = () => document.querySelector('output')?.textContent;

it('gives the form the reminders that were chosen, and none that were given up', async () => {
  render(<Form />, { wrapper: AppWindow });
  await press('添加关联提醒');
  await press('提前 15 分钟', 'checkbox');
  await press('自定义提醒');
  fireEvent.change(await screen.findByLabelText('提前时长'), { target: { value: '90' } });
  await press('添加提醒');
  expect(kept()).toBe('');
  await press('完成 · 2 个提醒');
  expect(kept()).toBe('15 90');
  await screen.findByText('3月8日 · 07:30 · 通知');

  await press('添加关联提醒');
  await press('提前 15 分钟', 'checkbox');
  await press('返回');
  await press('放弃更改');
  expect(kept()).toBe('15 90');
});

it('tells that nothing can come before a start that the clock skips', async () => {
  render(<Form startMinute={150} zone="America/New_York" />, { wrapper: AppWindow });
  await press('添加关联提醒');
  await press('提前 15 分钟', 'checkbox');
  await screen.findByText('请选择有效的提醒时间。');
  await press('完成 · 0 个提醒');
  expect(kept()).toBe('');
});
