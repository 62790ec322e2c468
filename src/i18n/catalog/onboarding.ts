import type { MessageCatalog } from '@/core/texts/translator';

export const onboardingTexts = {
  'onboarding.title': '选择日程分类',
  'onboarding.subtitle': '按你的情况选择，之后可随时修改。',
  'onboarding.packsOverlap': '同名分类只添加一次。',
  'onboarding.timeZoneNote': '日程按本机时区显示，可在设置中修改。',
  'onboarding.preparing': '正在准备…',
  'onboarding.startWith': '{count, plural, other {使用 # 个分类}}',
  'onboarding.startPlanning': '开始使用',
  'onboarding.skip': '跳过',
  'onboarding.saveFailed': '无法保存，请重试。',
} satisfies MessageCatalog;
