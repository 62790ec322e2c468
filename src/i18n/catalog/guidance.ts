import type { MessageCatalog } from '@/core/texts/translator';

export const guidanceTexts = {
  'guidance.tip.addFirst': '点“+”新建第一条日程',
  'guidance.tip.switchView': '可在列表和时间轴之间切换',
  'guidance.tip.openDay': '点击日期，查看当天日程',
  'guidance.tip.pullMonth': '向下滑动日期栏，显示整月',
  'guidance.tip.pullMonthLandscape': '向右滑动日期栏，显示整月',
  'guidance.tip.pinnedMonth': '月历已固定，可左右滑动切换月份',
  'guidance.tip.pinchMonths': '双指捏合月历，查看更多月份',
  'guidance.tip.goToDate': '输入日期，可直接前往',
  'guidance.tip.useRepeat': '经常发生的事，可设置重复',
  'guidance.tip.linkedReminders': '为事件添加关联提醒，改时间时随之调整',
  'guidance.tip.swipeDays': '左右滑动，切换日期',
  'guidance.tip.pinchDays': '双指捏合时间轴，调整显示天数',
} satisfies MessageCatalog;
