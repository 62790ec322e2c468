import { type ClockFormat, type ClockReading, isKnownZone, zonedClock } from '@/core';
import { formatClock, formatDay, t } from '@/i18n';

/** How a usage limit or a pause is told. */
export interface LimitGuidance {
  message: string;
  /** What the user can do, and when. */
  detail: string;
  /** Whether trying again later can help. */
  retry: boolean;
}

interface GuidanceOptions {
  zone: string;
  timeFormat: ClockFormat;
  /** The recording was kept, not a message. */
  voice?: boolean;
  now?: number;
}

const deviceZone = (): string => Intl.DateTimeFormat().resolvedOptions().timeZone;

const clockIn = (instant: number, zone: string): ClockReading =>
  zonedClock(instant, isKnownZone(zone) ? zone : deviceZone());

export function limitGuidance(
  code: string,
  resetAt: string | null,
  { zone, timeFormat, voice, now = Date.now() }: GuidanceOptions,
): LimitGuidance | null {
  const source = voice ? 'voice' : 'text';
  const instant = Date.parse(resetAt ?? '');
  const reset = Number.isNaN(instant) ? null : clockIn(instant, zone);
  const time = reset ? formatClock(reset.minute, timeFormat) : '';
  const guidance = (
    limit: 'daily' | 'monthly' | 'paused' | 'accountPaused',
    detail: string,
    retry = true,
  ): LimitGuidance => ({
    message: t(`assistant.limit.${limit}.message`),
    detail,
    retry,
  });
  switch (code) {
    case 'AI_DAILY_LIMIT': {
      const day = reset?.date === clockIn(now, zone).date ? 'today' : 'tomorrow';
      return guidance(
        'daily',
        reset
          ? t('assistant.limit.daily.detailAt', { source, time, day })
          : t('assistant.limit.daily.detail', { source }),
      );
    }
    case 'AI_MONTHLY_LIMIT': {
      const day = reset ? formatDay(reset.date, { month: 'short', day: 'numeric' }) : '';
      return guidance(
        'monthly',
        reset
          ? t('assistant.limit.monthly.detailAt', { source, day, time })
          : t('assistant.limit.monthly.detail', { source }),
      );
    }
    case 'AI_PAUSED':
      return guidance('paused', t('assistant.limit.paused.detail', { source }));
    case 'AI_ACCOUNT_PAUSED':
      return guidance('accountPaused', t('assistant.limit.accountPaused.detail', { source }), false);
    default:
      return null;
  }
}
