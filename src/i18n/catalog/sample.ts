import type { MessageCatalog } from '@/core/texts/translator';

export const sampleTexts = {
  'sample.history': '历史',
  'sample.seminar': '研讨会',
  'sample.checkEmail': '查看邮件',
  'sample.takeVitamins': '吃维生素',
  'sample.waterPlants': '浇花',
  'sample.algebra': '代数',
  'sample.lunch': '午餐',
  'sample.study': '自习',
  'sample.biology': '生物',
  'sample.coffee': '喝咖啡',
  'sample.assignmentDue': '作业截止',
} as const satisfies MessageCatalog;
