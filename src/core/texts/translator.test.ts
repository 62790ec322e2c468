import { afterEach, expect, it } from 'vitest';
import {
  calendarText,
  configureCalendarText,
  formatCalendarDate,
  monthDayName,
  weekdayName,
  weekdayNames,
} from './calendarText';
import { coreCatalog } from './coreCatalog';
import { createTranslator } from './translator';

afterEach(() => configureCalendarText());

it('falls back to the second catalog and then to the key', () => {
  const { t, has } = createTranslator(
    'zh-Hans',
    {
      'a.broken': '{count, plural',
      'a.empty': '',
      'a.count': '{count, plural, =1 {一} other {# 个}}',
      'a.tag': '<b>{name}',
    },
    { 'a.broken': '后备', 'a.empty': '也在' },
  );
  expect([t('a.broken'), t('a.empty'), t('a.missing'), t('toString')]).toEqual([
    '后备',
    '也在',
    'a.missing',
    'toString',
  ]);
  expect([t('a.count', { count: 1 }), t('a.count', { count: 2 }), t('a.count')]).toEqual([
    '一',
    '2 个',
    'a.count',
  ]);
  expect([t('a.tag', { name: 'x' }), t('a.tag', { name: null })]).toEqual(['<b>x', '<b>']);
  expect([has('a.empty'), has('a.missing')]).toEqual([true, false]);
});

it('words the core in its own catalog until the app configures it', () => {
  expect(calendarText('core.repeat.daily', { interval: 2 })).toBe('每 2 天');
  const names = weekdayNames;
  configureCalendarText((key) => `app:${key}`, 'en');
  expect(calendarText('core.repeat.none')).toBe('app:core.repeat.none');
  expect(names[0]).toBe('Sunday');
  configureCalendarText(undefined, 'not a locale');
  expect(calendarText('core.repeat.none')).toBe(coreCatalog['core.repeat.none']);
  expect(names).toEqual([0, 1, 2, 3, 4, 5, 6].map((weekday) => weekdayName(weekday)));
});

it('names dates in UTC and leaves other texts alone', () => {
  expect(['2026-03-09', '2026', '2026-00-10'].map(formatCalendarDate)).toEqual([
    '2026年3月9日',
    '2026',
    '2026-00-10',
  ]);
  expect(monthDayName(1, 29)).toBe('2月29日');
});
