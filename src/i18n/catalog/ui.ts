import type { MessageCatalog } from '@/core/texts/translator';

export const uiTexts = {
  'ui.goBack': '返回',
  'ui.closeDialog': '关闭',
  'ui.dismissDialog': '关闭',
  'ui.deleting': '正在删除…',
  'ui.viewDetails': '查看详情',
  'ui.colorSwatch.a11y': '颜色：{name}',
  'ui.fullScreen.enter': '全屏查看周视图',
  'ui.fullScreen.exit': '退出全屏',
  'ui.fullScreen.enterHint': '横屏显示',
  'ui.fullScreen.exitHint': '竖屏显示',
  'ui.info.a11y': '关于{topic}的说明',
  'ui.pageFailed': '无法显示此页面，请重试。',
  'ui.discard.title': '放弃更改？',
  'ui.discard.body': '未保存的更改将丢失。',
  'ui.discard.newBody': '已填写的内容将丢失。',
  'ui.discard.confirm': '放弃更改',
  'ui.discard.keepEditing': '继续编辑',
  'ui.timePicker.hour': '小时',
  'ui.timePicker.minute': '分钟',
  'ui.timePicker.am': '上午',
  'ui.timePicker.pm': '下午',
  'ui.timePicker.range':
    '{format, select, h24 {小时须为 0～23，分钟须为 0～59} other {小时须为 1～12，分钟须为 0～59}}',
} satisfies MessageCatalog;
