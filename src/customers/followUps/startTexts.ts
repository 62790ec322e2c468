import type { ClockFormat } from '@/core';
import { formatClock, formatDay } from '@/i18n';
import type { StartTime } from './nextTime';

/** When a customer's reminder comes, such as "12月30日周三" and "09:00". */
export const startTexts = ({ date, startMinute }: StartTime, clock: ClockFormat) => ({
  date: formatDay(date, { month: 'long', day: 'numeric', weekday: 'short' }),
  time: formatClock(startMinute, clock),
});
