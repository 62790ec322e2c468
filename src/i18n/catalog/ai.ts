import type { MessageCatalog } from '@/core/texts/translator';

export const aiTexts = {
  'ai.progress.thinking': '正在思考…',
  'ai.reply.found': '找到了这些日程。',
  'ai.reply.needsInfo': '{count, plural, other {有 # 项改动需补充信息。}}',
  'ai.reply.cleared': '待保存的改动已撤回。',
  'ai.reply.empty': '此时间范围内没有日程。',
  'ai.reply.noMatch': '未找到{wordings}。请告诉我标题或日期。',
  'ai.reply.noMatchWording': '“{text}”',
  'ai.reply.savedReceipt': '{count, plural, other {已保存 # 项改动。}}',
  'ai.choice.time': '{date} · {start}–{end}',
} as const satisfies MessageCatalog;
