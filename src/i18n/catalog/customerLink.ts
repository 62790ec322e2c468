import type { MessageCatalog } from '@/core/texts/translator';

export const customerLinkTexts = {
  'customerLink.label': '关联客户',
  'customerLink.none': '不关联',
  'customerLink.unknown': '客户不存在或已删除',
  'customerLink.a11y': '关联客户：{name}，点击修改',
  'customerLink.search': '搜索客户称呼',
  'customerLink.noMatch': '未找到此称呼的客户',
  'customerLink.noCustomers': '暂无客户，请先在“客户”中新建。',
  'customerLink.remove': '取消关联',
  'customerLink.linked': '已关联客户',
} as const satisfies MessageCatalog;
