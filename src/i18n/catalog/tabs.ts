import type { MessageCatalog } from '@/core/texts/translator';

export const tabsTexts = {
  'tabs.tasks': '任务',
  'tabs.schedule': '日程',
  'tabs.customers': '客户',
  'tabs.team': '团队',
  'tabs.settings': '我的',
} as const satisfies MessageCatalog;
