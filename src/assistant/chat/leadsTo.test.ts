import { expect, it } from 'vitest';
import { displayOccurrencesForDate } from '@/core';
import { event, reminder } from '@/core/testItems';
import { leadsTo } from './leadsTo';

it('tells whether what waits in the schedule belongs to the card that was pressed', () => {
  const meeting = event({ id: 'meeting' });
  const alert = reminder({
    id: 'alert',
    date: meeting.date,
    linkedEventId: 'meeting',
    reminderOffsetMinutes: 15,
  });
  const pressed = (id: string) => [{ id, date: meeting.date }];
  for (const anchor of displayOccurrencesForDate([meeting, alert], meeting.date, 'Asia/Shanghai')) {
    expect(leadsTo({ phase: 'hold', anchor }, pressed('meeting'))).toBe(true);
    expect(leadsTo({ phase: 'hold', anchor }, pressed('newer'))).toBe(false);
    expect(leadsTo({ phase: 'play', anchor }, pressed('meeting'))).toBe(false);
  }
});
