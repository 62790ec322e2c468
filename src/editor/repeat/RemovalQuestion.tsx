import { type DateKey, repeatSummary, type SchedulePattern } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { ConfirmationSheet, ConfirmationText } from '@/ui';
import { timeText } from '@/wording';
import { joinedList } from '../joinedList';
import { changesWithin, type RuleItem } from './ruleDraft';
import { reminderTitlesText } from './ruleTexts';

/** One schedule to remove, or null for the whole rule. */
export interface RuleRemoval {
  pattern: SchedulePattern | null;
}

interface RemovalQuestionProps {
  removal: RuleRemoval;
  start: DateKey;
  item: Pick<RuleItem, 'allDay' | 'itemType'>;
  exceptionKeys: readonly string[];
  linkedReminderTitles: readonly string[];
  onConfirm: () => void;
  onCancel: () => void;
}

/** Tells what goes with a schedule or with the whole rule before it is removed. */
export const RemovalQuestion = (props: RemovalQuestionProps) => {
  const { pattern } = props.removal;
  const { start, item, exceptionKeys, linkedReminderTitles, onConfirm, onCancel } = props;
  const { timeFormat } = usePreferences();
  return (
    <ConfirmationSheet
      title={pattern ? t('repeat.remove.scheduleTitle') : t('repeat.remove.allTitle')}
      destructive={false}
      confirmLabel={pattern ? t('repeat.pattern.remove') : t('repeat.remove.allConfirm')}
      onConfirm={onConfirm}
      onCancel={onCancel}
    >
      <ConfirmationText tone="ink">
        {pattern
          ? t('repeat.remove.scheduleSummary', {
              rule: repeatSummary(pattern.recurrence, start),
              times: joinedList(pattern.times.map((time) => timeText(time, item, timeFormat))),
            })
          : t('repeat.remove.allBody')}
      </ConfirmationText>
      <ConfirmationText>
        {t('repeat.remove.scheduleImpact', {
          count: pattern ? changesWithin(exceptionKeys, pattern.id) : exceptionKeys.length,
          reminders: reminderTitlesText(linkedReminderTitles),
        })}
      </ConfirmationText>
    </ConfirmationSheet>
  );
};
