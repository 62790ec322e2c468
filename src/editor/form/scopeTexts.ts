import {
  type ClockFormat,
  type DateKey,
  type EditScope,
  type Occurrence,
  repeatSummary,
  type ScheduleItem,
} from '@/core';
import { dateLabel, t } from '@/i18n';
import { timeText } from '@/wording';
import { slotOf } from './editScopes';

export type ScopeAction = 'edit' | 'delete';

/** What an action in a scope touches. */
export const scopeEffect = (
  scope: EditScope,
  action: ScopeAction,
  { date, slot = '' }: { date: string; slot?: string },
): string => t('editor.scope.effect', { action, scope, date, slot });

export const scopeDate = (date: DateKey): string => dateLabel(date, { month: 'short', day: 'numeric' });

/** The repeating time that an occurrence comes from, in words. */
export interface SlotWords {
  time: string;
  rule: string;
}

export function slotWords(
  stored: ScheduleItem | null | undefined,
  target: Occurrence,
  format: ClockFormat,
): SlotWords | null {
  const found = slotOf(stored, target);
  if (!stored || !found) return null;
  return {
    time: timeText(found.slot, target, format),
    rule: repeatSummary(found.pattern.recurrence, stored.date),
  };
}

export const slotName = (words: SlotWords | null): string =>
  words ? t('editor.scope.slotName', { rule: words.rule, time: words.time }) : '';
