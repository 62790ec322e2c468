import type { MessageCatalog } from '@/core/texts/translator';

export const timezoneTexts = {
  'timezone.worldwide': '全球',
  'timezone.label': '{city} · {country}',
} as const satisfies MessageCatalog;
