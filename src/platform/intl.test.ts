import { afterEach, expect, it, vi } from 'vitest';
import { createTranslator } from '@/core/texts/translator';

afterEach(() => {
  vi.unstubAllGlobals();
});

it('lets texts count on an engine without plural rules', async () => {
  const { DateTimeFormat, NumberFormat } = Intl;
  vi.stubGlobal('Intl', { DateTimeFormat, NumberFormat });
  vi.resetModules();
  await import('./intl');
  const { t } = createTranslator('zh-Hans', { days: '{count, plural, =1 {明天} other {# 天后}}' }, {});
  expect([1, 1200].map((count) => t('days', { count }))).toEqual(['明天', '1,200 天后']);
});
