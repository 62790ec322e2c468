import { expect, it } from 'vitest';
import { eventCard } from '../../testRecords';
import { shownItem, whenText } from './resultCardTexts';

it('shows the event of a reminder at its own time, not at the time of the reminder', () => {
  const { value } = eventCard({ startMinute: 600 });
  const startInstant = Date.parse('2026-01-05T01:45:00Z');
  const reminder = eventCard(
    { itemType: 'reminder', linkedEventId: value.id, startMinute: 585 },
    {
      display: {
        date: value.date,
        startMinute: 585,
        duration: 0,
        timeZone: 'Asia/Shanghai',
        continued: false,
        startInstant,
      },
      parent: { value, category: null, actualDate: value.date },
    },
  );
  expect(whenText(shownItem(reminder), 'Asia/Shanghai', '24h')).toContain('10:00–11:00');
});
