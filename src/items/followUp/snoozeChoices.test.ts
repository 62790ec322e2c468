import { expect, it } from 'vitest';
import { type SnoozeChoice, snoozeChoices, snoozeLabel, whenLabel } from './snoozeChoices';

const zone = 'Asia/Shanghai';
const at = (clock: string): number => Date.parse(`2026-01-05T${clock}+08:00`);
const told = ({ key, to }: SnoozeChoice) => `${key} ${to.date.slice(8)} ${to.startMinute}`;

it.each([
  ['14:35:50', ['hour 05 935', 'evening 05 1200', 'tomorrow 06 540']],
  ['18:59:00', ['hour 05 1199', 'evening 05 1200', 'tomorrow 06 540']],
  ['19:00:00', ['hour 05 1200', 'tomorrow 06 540']],
  ['23:30:00', ['hour 06 30', 'tomorrow 06 540']],
])('offers at %s: %j', (clock, choices) => {
  expect(snoozeChoices(at(clock), zone).map(told)).toEqual(choices);
});

it('never puts off to a time that the clock skips, nor to a repeated one that is past', () => {
  const hour = (instant: string) => snoozeChoices(Date.parse(instant), 'America/New_York')[0]?.to.startMinute;
  expect(hour('2026-03-08T01:30-05:00')).toBe(210);
  expect(hour('2026-11-01T01:30-04:00')).toBe(150);
});

it('words each choice as seen from today', () => {
  const labels = (clock: string) =>
    snoozeChoices(at(clock), zone).map((choice) => snoozeLabel(choice, '2026-01-05', '24h'));
  expect(labels('14:00:00')).toEqual(['1 小时后（15:00）', '今晚 20:00', '明天 09:00']);
  expect(labels('23:30:00')[0]).toBe('1 小时后（明天 00:30）');
  expect(whenLabel({ date: '2026-02-01', startMinute: 540 }, '2026-01-05', '12h')).toBe('2月1日 上午9:00');
});
