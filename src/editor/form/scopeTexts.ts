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
import type { SeriesPart } from './seriesPart';

export type ScopeAction = 'edit' | 'delete';

export const scopeDate = (date: DateKey): string => dateLabel(date, { month: 'short', day: 'numeric' });

export interface ScopeDetails {
  /** The occurrence's day and the name of its repeating time, as the texts say them. */
  date: string;
  slot?: string;
  /** Of a series that is stored in several items. */
  part?: SeriesPart;
}

/** What an action in a scope touches. */
export function scopeEffect(
  scope: EditScope,
  action: ScopeAction,
  { date, slot = '', part = {} }: ScopeDetails,
): string {
  const { from, until } = part;
  const effect =
    scope === 'series' && from
      ? t('editor.scope.effect', { action, scope: 'following', date: scopeDate(from), slot })
      : t('editor.scope.effect', { action, scope, date, slot });
  return scope === 'occurrence' || !until
    ? effect
    : effect + t('editor.scope.laterStays', { date: scopeDate(until) });
}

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
