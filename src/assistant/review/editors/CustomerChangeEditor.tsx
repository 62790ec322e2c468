import type { B2Change } from '@/data/schemas';
import { t } from '@/i18n';
import type { ProposalPatch } from '../../conversation/conversationState';
import { CustomerEditor } from './CustomerEditor';
import { FollowUpEditor } from './FollowUpEditor';
import { useEditSubmit } from './useEditSubmit';

interface CustomerChangeEditorProps {
  change: B2Change;
  busy: boolean;
  /** Fails with the text to show. */
  onSave: (patch: ProposalPatch) => Promise<unknown>;
  onClose: () => void;
}

/** Corrects a proposed customer or follow-up; nothing is saved by it. */
export const CustomerChangeEditor = ({ change, busy, onSave, onClose }: CustomerChangeEditorProps) => {
  const { error, submit } = useEditSubmit(onSave, onClose, t('ask.edit.notPrepared'));
  const { followUp, afterCustomer, action } = change;
  const editor = { busy, error, onClose };
  if (followUp) {
    return (
      <FollowUpEditor {...editor} followUp={followUp} onSave={(next) => void submit({ followUp: next })} />
    );
  }
  return (
    afterCustomer && (
      <CustomerEditor
        {...editor}
        customer={afterCustomer}
        creating={action === 'create'}
        onSave={(customer) => void submit({ customer })}
      />
    )
  );
};
