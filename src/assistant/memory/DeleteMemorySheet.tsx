/*
 * Asks for confirmation of a deletion and then runs it, for a single note or for the whole memory.
 * The shape of the `deletion` value decides title, button text, body and which store call is made.
 * A failure is shown inside the sheet, above the question.
 */
import type { AssistantMemoryItem } from '@/data/schemas';
import { DeletionEmphasis } from '@/editor';
import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText, useSubmit } from '@/ui';
import { clearMemory, deleteMemory } from './assistantMemory';

/** One note, or so many that are all. */
export type MemoryDeletion = { item: AssistantMemoryItem } | { count: number };

/** Stands for the emphasised part while the sentence is made around it. */
const GAP = '\u0000';

const OneNote = ({ item }: { item: AssistantMemoryItem }) => {
  // Translating with a marker in place of the note keeps word order up to each language: "Forget X
  // now?" splits into "Forget " and " now?". The note is then rendered between the halves as its
  // own element, which a plain string could not hold.
  const [before, after] = t('assistant.memory.confirmOne.body', { memory: GAP }).split(GAP);
  return (
    <ConfirmationText>
      {before}
      <DeletionEmphasis>{t('assistant.memory.confirmOne.quoted', { text: item.text })}</DeletionEmphasis>
      {after}
    </ConfirmationText>
  );
};

interface DeleteMemorySheetProps {
  deletion: MemoryDeletion;
  onClose: () => void;
}

/** Asks before something remembered is forgotten. */
export const DeleteMemorySheet = ({ deletion, onClose }: DeleteMemorySheetProps) => {
  const { busy, error, submit } = useSubmit(onClose, () => t('assistant.memory.deleteFailed'));
  // Tells the two shapes apart by the presence of `item`; `count` is read just in the other case.
  const isOne = 'item' in deletion;
  return (
    <ConfirmationSheet
      title={t(isOne ? 'assistant.memory.confirmOne.title' : 'assistant.memory.confirmAll.title')}
      confirmLabel={isOne ? t('common.delete') : t('assistant.memory.confirmAll.confirm')}
      busy={busy}
      busyLabel={t('assistant.memory.deleting')}
      onConfirm={() => submit(() => (isOne ? deleteMemory(deletion.item.id) : clearMemory()))}
      onCancel={onClose}
    >
      {error !== '' && (
        <ConfirmationText alert tone="danger">
          {error}
        </ConfirmationText>
      )}
      {isOne ? (
        <OneNote item={deletion.item} />
      ) : (
        <ConfirmationText>
          {t('assistant.memory.confirmAll.body', { count: deletion.count })}
        </ConfirmationText>
      )}
    </ConfirmationSheet>
  );
};
