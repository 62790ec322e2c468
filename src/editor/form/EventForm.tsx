import { useEffect, useImperativeHandle } from 'react';
import { useReportDraft } from './draftPreview';
import { FormBody } from './FormBody';
import { FormFooter } from './FormFooter';
import { type EventFormProps, useEventForm } from './useEventForm';

/** Creates or changes one event or reminder. */
export const EventForm = (props: EventFormProps) => {
  const { onDirtyChange, layout, ref } = props;
  const form = useEventForm(props);
  const { draft, subject, dirty, save } = form;

  useImperativeHandle(ref, () => ({ save, isDirty: () => dirty }));
  useEffect(() => onDirtyChange?.(dirty), [onDirtyChange, dirty]);
  useEffect(() => () => onDirtyChange?.(false), [onDirtyChange]);

  useReportDraft(draft, subject, !subject.isProposal && props.onSaveDraft === undefined);

  const { proposalExisting = false, newCustomers } = props;
  const body = <FormBody form={form} proposalExisting={proposalExisting} newCustomers={newCustomers} />;
  const footer = (
    <FormFooter
      form={form}
      handsOver={props.onSaveDraft !== undefined}
      onDeleteRequest={props.onDeleteRequest}
    />
  );
  if (layout) return layout(body, footer);
  return (
    <>
      {body}
      {footer}
    </>
  );
};
