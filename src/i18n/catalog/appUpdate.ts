import type { MessageCatalog } from '@/core/texts/translator';

export const appUpdateTexts = {
  'appUpdate.title': '有新版本',
  'appUpdate.released': 'Zolvi {version} 已发布。',
  'appUpdate.keepData': '安装后，已有资料不受影响。',
  'appUpdate.download': '下载新版本',
  'appUpdate.later': '稍后',
} as const satisfies MessageCatalog;
