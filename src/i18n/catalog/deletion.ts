import type { MessageCatalog } from '@/core/texts/translator';

export const deletionTexts = {
  'deletion.linkedReminder.one':
    '{scope, select, following {关联提醒“{title}”的此次及以后也将一并删除。} slot {关联提醒“{title}”在此重复时段的部分也将一并删除。} occurrence {关联提醒“{title}”的此次也将一并删除。} other {关联提醒“{title}”也将一并删除。}}',
  'deletion.linkedReminder.many':
    '{scope, select, following {{count, plural, other {以下 {reminders}的此次及以后也将一并删除：}}} slot {{count, plural, other {以下 {reminders}在此重复时段的部分也将一并删除：}}} occurrence {{count, plural, other {以下 {reminders}的此次也将一并删除：}}} other {{count, plural, other {以下 {reminders}也将一并删除：}}}}',
  'deletion.linkedReminder.count': '{count, plural, other {# 个关联提醒}}',
  'deletion.linkedReminder.othersKept':
    '{scope, select, following {此前的各次将保留。} slot {其他重复时段将保留。} other {其他各次将保留。}}',
  'deletion.linkedDay.oneLinkKept': '“{title}”仍保留在倒数日中，与日程的关联不变。',
  'deletion.linkedDay.oneLinkLost': '“{title}”仍保留在倒数日中，但与日程的关联将失效。',
  'deletion.linkedDay.manyLinksKept':
    '{count, plural, other {以下 {days}仍保留在倒数日中，与日程的关联不变：}}',
  'deletion.linkedDay.manyLinksLost':
    '{count, plural, other {以下 {days}仍保留在倒数日中，但与日程的关联将失效：}}',
  'deletion.linkedDay.count': '{count, plural, other {# 个倒数日}}',
  'deletion.dayLink.available':
    '{itemType, select, reminder {关联提醒“{title}”仍保留在日程中。} other {关联事件“{title}”仍保留在日程中。}}',
  'deletion.dayLink.unavailable': '关联日程已不可用。',
  'deletion.title': '{itemType, select, reminder {删除提醒？} other {删除事件？}}',
  'deletion.action': '{itemType, select, reminder {删除提醒} other {删除事件}}',
  'deletion.confirm':
    '{scope, select, occurrence {删除此次} following {删除此次及以后} slot {删除此重复时段} series {删除整个系列} other {删除}}',
  'deletion.busy': '正在删除…',
  'deletion.slotChanges': '{count, plural, other {此重复时段的 # 处单次修改也将一并删除。}}',
  'deletion.detail.slot': '{time} · {rule}',
  'deletion.detail.occurrence': '{date} · {time}',
  'deletion.error.changed': '此日程已更改，请重新打开后再删除。',
  'deletion.error.failed': '无法删除，请重试。',
} as const satisfies MessageCatalog;
