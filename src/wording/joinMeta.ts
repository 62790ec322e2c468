import { t } from '@/i18n';

/** Facts in one line, such as "全天 · 会议室"; what is empty is left out. */
export const joinMeta = (parts: readonly (string | null | undefined | false)[]): string =>
  parts.filter(Boolean).join(t('schedule.meta.separator'));
