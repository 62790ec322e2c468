import type { MessageCatalog } from '@/core/texts/translator';

export const followUpTexts = {
  'followUp.mark': '{kind, select, contact {标记已联系} other {标记完成}}',
  'followUp.unmark': '取消标记',
  'followUp.snooze': '稍后提醒',
  'followUp.state': '{kind, select, contact {已联系} other {已完成}}',
  'followUp.overdue': '{count, plural, other {逾期 # 天}}',
  'followUp.toast.done': '{kind, select, contact {已标记为已联系} other {已标记为完成}}',
  'followUp.toast.undone': '已取消标记',
  'followUp.toast.snoozed': '将于{when} 再次提醒',
  'followUp.toast.failed': '无法保存，请重试',
  'followUp.snooze.hour': '1 小时后（{when}）',
  'followUp.snooze.evening': '今晚 {time}',
  'followUp.snooze.tomorrow': '明天 {time}',
  'followUp.snooze.notification': '1 小时后提醒',
  'followUp.when.today': '今天 {time}',
  'followUp.when.tomorrow': '明天 {time}',
  'followUp.when.date': '{date} {time}',
  'followUp.a11y.check': '{kind, select, contact {标记已联系} other {标记完成}}：{title}',
  'followUp.a11y.uncheck': '取消标记：{title}',
} as const satisfies MessageCatalog;
