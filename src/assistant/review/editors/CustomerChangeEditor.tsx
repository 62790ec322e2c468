import type { B2Change } from '@/data/schemas';
import { useSubmit } from '@/ui';
import type { ProposalPatch } from '../../conversation/conversationState';
import { CustomerEditor } from './CustomerEditor';
import { FollowUpEditor } from './FollowUpEditor';
import { notPreparedText } from './notPreparedText';

interface CustomerChangeEditorProps {
  change: B2Change;
  busy: boolean;
  /** Fails with the text to show. */
  onSave: (patch: ProposalPatch) => Promise<unknown>;
  onClose: () => void;
}

/** Corrects a proposed customer or follow-up; nothing is saved by it. */
export const CustomerChangeEditor = ({ change, busy, onSave, onClose }: CustomerChangeEditorProps) => {
  const { error, submit } = useSubmit(onClose, notPreparedText);
  const { followUp, afterCustomer, action } = change;
  const correction = { busy, error, onClose };
  if (followUp) {
    return (
      <FollowUpEditor
        {...correction}
        followUp={followUp}
        onSave={(next) => submit(() => onSave({ followUp: next }))}
      />
    );
  }
  return (
    afterCustomer && (
      <CustomerEditor
        {...correction}
        customer={afterCustomer}
        creating={action === 'create'}
        onSave={(customer) => submit(() => onSave({ customer }))}
      />
    )
  );
};
