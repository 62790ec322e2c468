import type { MessageCatalog } from '@/core/texts/translator';

export const homeTexts = {
  'home.permission': '{count, plural, other {# 项提醒设置未开启，提醒可能无法按时响起}}',
  'home.today': '今天',
  'home.upcoming': '未来 7 天',
  'home.quiet': '久未跟进',
  'home.allDay': '全天',
  'home.permission.action': '查看',
  'home.today.empty': '今天暂无日程',
  'home.today.add': '新建日程',
  'home.row.meta': '{time} · {detail}',
  'home.quiet.never': '从未跟进',
  'home.quiet.days': '{count, plural, other {# 天未跟进}}',
} as const satisfies MessageCatalog;
