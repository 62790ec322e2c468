import { type ClockFormat, type DateKey, type RepeatRule, repeatSummary, slotLabel } from '@/core';
import type { RuleItem } from './ruleDraft';
import { timeText } from './ruleTexts';

/**
 * A rule in words, with its times as the item's kind has them: an all-day event has no hours, a reminder no
 * end.
 */
export const itemRepeatText = (
  rule: RepeatRule,
  start: DateKey,
  item: Pick<RuleItem, 'allDay' | 'itemType'>,
  clock: ClockFormat,
): string =>
  (rule.patterns ?? [])
    .flatMap(({ times }) => times)
    .reduce(
      (summary, time) => summary.replace(slotLabel(time, clock), timeText(time, item, clock)),
      repeatSummary(rule, start, clock),
    );
