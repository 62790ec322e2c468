import type { MessageCatalog } from '@/core/texts/translator';

export const categoryTexts = {
  'category.pack.personal': '个人',
  'category.pack.work': '工作',
  'category.pack.study': '学习',
  'category.pack.shift': '轮班',
  'category.preset.personal': '个人',
  'category.preset.appointment': '预约',
  'category.preset.social': '社交',
  'category.preset.workout': '运动',
  'category.preset.meeting': '会议',
  'category.preset.focus': '专注',
  'category.preset.urgent': '紧急',
  'category.preset.project': '项目',
  'category.preset.class': '课程',
  'category.preset.assignment': '作业',
  'category.preset.exam': '考试',
  'category.preset.shift': '值班',
  'category.preset.followUp': '跟进',
  'category.preset.visit': '见面',
  'category.preset.salon': '沙龙',
} as const satisfies MessageCatalog;
