import { useMemo, useState } from 'react';
import { View } from 'react-native';
import type { EditScope } from '@/core';
import { useSchedule } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { ConfirmationSheet, ConfirmationText, FieldLabel } from '@/ui';
import { EditScopeInfo } from './EditScopeInfo';
import { offeredScopes } from './editScopes';
import { FormPart } from './FormPart';
import { ScopeCards } from './ScopeCards';
import { scopeDate, slotName, slotWords } from './scopeTexts';
import { seriesPart } from './seriesPart';
import type { EventFormState } from './useEventForm';

/** Asks how much of a series the edit means. Another answer starts the edit anew. */
export const ScopeChooser = ({ form }: { form: EventFormState }) => {
  const { draft, subject, dirty, applyScope } = form;
  const { target, stored } = subject;
  const { timeFormat, zone } = usePreferences();
  const { events } = useSchedule();
  const part = useMemo(() => seriesPart(events, stored, zone), [events, stored, zone]);
  const [pending, setPending] = useState<EditScope | null>(null);
  if (!target) return null;

  const scopes = offeredScopes(subject, draft.allDay);
  const choose = (scope: EditScope) => {
    if (scope === draft.scope) return;
    if (dirty) setPending(scope);
    else applyScope(scope);
  };
  const confirm = () => {
    if (pending) applyScope(pending);
    setPending(null);
  };
  return (
    <FormPart>
      <FieldLabel info={<EditScopeInfo slot={scopes.includes('slot')} />}>
        {t('editor.scope.label')}
      </FieldLabel>
      <View style={{ marginTop: spacing.xxs }}>
        <ScopeCards
          scopes={scopes}
          scope={draft.scope}
          action="edit"
          date={scopeDate(target.actualDate)}
          slot={slotName(slotWords(stored, target, timeFormat))}
          part={part}
          onChoose={choose}
        />
      </View>
      <ConfirmationSheet
        visible={pending !== null}
        title={t('editor.scope.changeTitle')}
        destructive={false}
        confirmLabel={t('editor.scope.changeConfirm')}
        cancelLabel={t('editor.discard.keepEditing')}
        onConfirm={confirm}
        onCancel={() => setPending(null)}
      >
        <ConfirmationText>
          {t('editor.scope.changeBody', { scope: pending === 'series' ? 'series' : 'occurrence' })}
        </ConfirmationText>
      </ConfirmationSheet>
    </FormPart>
  );
};
