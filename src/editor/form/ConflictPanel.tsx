import { occurrenceKeyDate } from '@/core';
import { t } from '@/i18n';
import { Pill, Text } from '@/ui';
import { joinedList } from '../joinedList';
import { FormPart } from './FormPart';
import type { EventFormState } from './useEventForm';

/** The changes of single occurrences that the new rule has no place for, and the consent to lose them. */
export const ConflictPanel = ({ form }: { form: EventFormState }) => {
  const { conflicts, returning, dropsConflicts, setDropsConflicts } = form;
  return (
    <FormPart>
      <Text variant="bodySmall" role="alert">
        {t('editor.exceptionConflicts.body', { dates: joinedList(conflicts.map(occurrenceKeyDate)) })}
        {returning.length > 0 && t('editor.exceptionConflicts.returning', { dates: joinedList(returning) })}
      </Text>
      <Pill
        label={t('editor.exceptionConflicts.remove')}
        selected={dropsConflicts}
        onPress={() => setDropsConflicts(!dropsConflicts)}
      />
    </FormPart>
  );
};
