import type { MessageCatalog } from '@/core/texts/translator';

export const notificationTexts = {
  'notification.body.startsIn': '{count, plural, other {{minutes} 分钟后开始}}',
  'notification.body.startsInAt': '{count, plural, other {{minutes} 分钟后开始 · {location}}}',
  'notification.body.now': '现在开始',
  'notification.body.nowAt': '现在开始 · {location}',
  'notification.body.startsAt': '{time} 开始',
  'notification.body.startsAtOn': '{date} {time} 开始',
  'notification.body.allDayOn': '{date} 全天',
  'notification.body.withLocation': '{text} · {location}',
  'notification.test.body': '提醒功能正常',
  'notification.test.title': 'Zolvi测试提醒',
  'notification.error.updateFailed': '无法更新提醒，请重试。',
  'notification.error.enableFailed':
    '{channel, select, alarms {无法开启闹钟，请重试。} other {无法开启通知，请重试。}}',
  'notification.error.testNeedsPermission': '请先开启通知，再测试。',
  'notification.error.testUnsupported': '请在手机上使用Zolvi测试提醒。',
  'notification.channel': '提醒',
} as const satisfies MessageCatalog;
