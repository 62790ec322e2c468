import type { MessageCatalog } from '@/core/texts/translator';

export const timezoneTexts: MessageCatalog = {
  'timezone.worldwide': '全球',
  'timezone.label': '{city} · {country}',
};
