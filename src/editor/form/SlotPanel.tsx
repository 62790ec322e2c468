import type { ScheduleConflict } from '@/core';
import { t } from '@/i18n';
import { InlineCheckbox, Text } from '@/ui';
import { slotConflicts } from './editScopes';
import { FormPart } from './FormPart';
import type { EventFormState } from './useEventForm';

const conflictLine = ({ kind, date }: ScheduleConflict): string =>
  date ? t('editor.slotConflict.withDate', { kind, date }) : t('editor.slotConflict.kind', { kind });

/** What a change of one repeating time does to the others. */
export const SlotPanel = ({ form }: { form: EventFormState }) => {
  const { draft, subject, change } = form;
  const conflicts = slotConflicts(draft, subject);
  const toggle = () => change((current) => ({ ...current, keepSlotOverlaps: !current.keepSlotOverlaps }));
  return (
    <FormPart>
      <Text variant="bodySmall" tone="muted">
        {t('editor.slotScope.summary')}
      </Text>
      {conflicts.length > 0 && (
        <>
          <Text variant="bodySmall">{conflicts.map(conflictLine).join('\n')}</Text>
          <InlineCheckbox
            label={t('editor.slotConflict.keep')}
            checked={draft.keepSlotOverlaps}
            onPress={toggle}
          />
        </>
      )}
    </FormPart>
  );
};
