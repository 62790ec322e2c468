import { t } from '@/i18n';
import type { Preferences } from '@/preferences';
import { AssistantClientError } from '../service/AssistantClientError';
import { limitGuidance } from '../service/limitGuidance';

/** Why speech did not become text, and what to do instead. */
export function voiceFailure(error: unknown, preferences: Pick<Preferences, 'zone' | 'timeFormat'>): string {
  if (!(error instanceof AssistantClientError)) return t('zolvi.voice.failed');
  const { code, resetAt, message } = error;
  const limit = limitGuidance(code, resetAt, { ...preferences, voice: true });
  if (limit) return `${limit.message}${limit.detail}`;
  return code.startsWith('AUDIO_') ? message : t('zolvi.voice.serviceDown');
}
