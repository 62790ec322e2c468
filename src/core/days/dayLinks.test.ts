import { expect, it } from 'vitest';
import { updateScheduleItem } from '../edits/edits';
import { event } from '../testItems';
import { linkedItem } from './dayLinks';

it('tells of what goes on with a series, not of the part of which nothing is left', () => {
  const series = event({ repeat: { frequency: 'daily' } });
  const renamed = (date: string) =>
    updateScheduleItem([series], { ...series, date, title: '晨会' }, 'following', date, 0);
  expect(linkedItem(renamed('2026-01-05'), series.id)?.title).toBe('晨会');
  expect(linkedItem(renamed('2026-01-06'), series.id)?.title).toBe('例会');
});
