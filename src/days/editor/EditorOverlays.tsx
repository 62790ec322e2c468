import type { DateKey, MatterDay } from '@/core';
import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText, DatePicker, SheetPresence } from '@/ui';
import { DayEditorPreview } from '../preview/DayEditorPreview';
import type { DayEditorFlow, EditorState } from './dayEditorFlow';

interface EditorOverlaysProps {
  flow: DayEditorFlow;
  state: EditorState;
  preview: MatterDay;
  today: DateKey;
  onDiscard: () => void;
}

/** What opens over the editor. */
export const EditorOverlays = ({ flow, state, preview, today, onDiscard }: EditorOverlaysProps) => {
  const { day, overlay } = state;
  const hide = (): void => flow.show(null);
  return (
    <>
      <SheetPresence value={overlay === 'preview'}>
        {() => <DayEditorPreview day={preview} today={today} onClose={hide} />}
      </SheetPresence>
      <SheetPresence value={overlay === 'date'}>
        {() => (
          <DatePicker
            selected={preview.targetDate}
            today={today}
            maxDate={day.count === 'since' ? today : undefined}
            onSelect={(targetDate) => flow.patch({ targetDate })}
            onClose={hide}
          />
        )}
      </SheetPresence>
      <ConfirmationSheet
        visible={overlay === 'discard'}
        title={t('days.editor.discard.title')}
        destructive={false}
        confirmLabel={t('days.editor.discard.confirm')}
        cancelLabel={t('days.editor.discard.cancel')}
        onConfirm={onDiscard}
        onCancel={hide}
      >
        <ConfirmationText>{t('days.editor.discard.body')}</ConfirmationText>
      </ConfirmationSheet>
    </>
  );
};
