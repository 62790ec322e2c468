import { t } from '@/i18n';

/** "1 小时 30 分钟" */
export function durationText(length: number): string {
  const hours = Math.floor(length / 60);
  const minutes = length % 60;
  if (hours === 0) return t('ask.duration.minutes', { minutes });
  return minutes === 0
    ? t('ask.duration.hours', { hours })
    : t('ask.duration.hoursMinutes', { hours, minutes });
}
