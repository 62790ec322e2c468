import { Keyboard, View } from 'react-native';
import type { EditScope } from '@/core';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, TextButton } from '@/ui';
import type { EventFormState } from './useEventForm';

interface FormFooterProps {
  form: EventFormState;
  handsOver: boolean;
  onDeleteRequest?: (scope: EditScope) => void;
}

function saveLabel({ subject, draft }: EventFormState, handsOver: boolean): string {
  if (subject.target) return t('editor.save', { scope: subject.isSeries ? draft.scope : 'single' });
  return handsOver ? t('editor.saveDraft') : t('editor.create', { itemType: draft.itemType });
}

/** What went wrong, and the buttons that end the edit. A proposal's host has buttons of its own. */
export const FormFooter = ({ form, handsOver, onDeleteRequest }: FormFooterProps) => {
  const { subject, draft, messages, blocked, busy, save } = form;
  const requestDeletion = () => {
    Keyboard.dismiss();
    onDeleteRequest?.(draft.scope);
  };
  return (
    <View style={{ gap: spacing.xs }}>
      {messages.map((message) => (
        <ErrorLine key={message} text={message} />
      ))}
      {!subject.isProposal && (
        <Button busy={busy} busyLabel={t('common.saving')} disabled={blocked} onPress={save}>
          {saveLabel(form, handsOver)}
        </Button>
      )}
      {!subject.isProposal && subject.target && (
        <TextButton tone="danger" disabled={blocked || !onDeleteRequest} onPress={requestDeletion}>
          {t('deletion.action', { itemType: draft.itemType })}
        </TextButton>
      )}
    </View>
  );
};
