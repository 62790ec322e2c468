import { expect, it } from 'vitest';
import { changeMatterDays, type DayChange, type MatterDay } from '@/core';
import { day } from '@/core/testItems';
import { t } from '@/i18n';
import { createDayActions } from './dayActions';

const silent = { success: () => undefined, error: () => undefined };

it('changes the day as it was shown, one pin at a time', async () => {
  const actions = createDayActions(silent);
  const changes: DayChange[] = [];
  const change = async (what: DayChange) => void changes.push(what);
  await Promise.all([actions.pin(day(), change), actions.pin(day(), change)]);
  expect(changes).toEqual([{ before: day(), after: day({ pinned: true, revision: 2 }) }]);
  expect(actions.snapshot()).toEqual({ busy: false, message: '', deleteError: '' });
});

it('a press that comes before the last change is drawn goes on from that change', async () => {
  const actions = createDayActions(silent);
  let stored: MatterDay[] = [day()];
  const change = async (what: DayChange) => {
    stored = changeMatterDays(stored, what);
  };
  await Promise.all([actions.setUnit(day(), 'weeks', change), actions.setUnit(day(), 'ymd', change)]);
  expect(stored).toEqual([day({ unit: 'ymd', revision: 3 })]);

  // The cloud's data were replaced by older ones.
  stored = [day()];
  const pins = [await actions.pin(day(), change), await actions.pin(day(), change)];
  expect(pins).toEqual([false, true]);
  expect(await actions.remove(day(), change)).toBe(true);
});

it('tells why a change was refused, and keeps a failed deletion to its question', async () => {
  const actions = createDayActions(silent);
  const refuse = async () => {
    throw new Error('此倒数日已更改');
  };
  expect(await actions.archive(day(), refuse)).toBe(false);
  expect(actions.snapshot().message).toBe('此倒数日已更改');
  expect(await actions.remove(day(), refuse)).toBe(false);
  expect(actions.snapshot()).toMatchObject({ busy: false, deleteError: t('days.error.delete') });
});
