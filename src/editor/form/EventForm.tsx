import { type ReactNode, type Ref, useEffect, useImperativeHandle } from 'react';
import type { DateKey, EditScope, Occurrence, ScheduleItem } from '@/core';
import type { FormKeeper } from '@/items';
import { useReportDraft } from './draftPreview';
import { FormBody } from './FormBody';
import { FormFooter } from './FormFooter';
import { useEventForm } from './useEventForm';

export interface EventFormHandle {
  /** True when the item was stored or handed over. */
  save(): Promise<boolean>;
  isDirty(): boolean;
}

export interface EventFormProps {
  /** The day that the host shows. */
  date: DateKey;
  /** The occurrence of a stored item to edit. */
  target?: Occurrence | null;
  onClose: () => void;
  /** A ready item for a new entry. */
  preset?: ScheduleItem;
  /** Takes the result in place of the schedule. */
  onSaveDraft?: (item: ScheduleItem, linkedReminders?: ScheduleItem[]) => void;
  linkedDrafts?: ScheduleItem[];
  onDirtyChange?: (dirty: boolean) => void;
  onDeleteRequest?: (scope: EditScope) => void;
  /** The form edits an assistant's proposal. */
  proposalMode?: boolean;
  proposalScope?: EditScope;
  /** The proposal changes an existing item. */
  proposalExisting?: boolean;
  /** Holds the input while the host draws its sheets anew. */
  keeper?: FormKeeper;
  layout?: (body: ReactNode, footer: ReactNode) => ReactNode;
  ref?: Ref<EventFormHandle>;
}

/** Creates or changes one event or reminder. */
export const EventForm = (props: EventFormProps) => {
  const { onDirtyChange, layout, ref } = props;
  const form = useEventForm(props);
  const { draft, subject, dirty, save } = form;

  useImperativeHandle(ref, () => ({ save, isDirty: () => dirty }));
  useEffect(() => onDirtyChange?.(dirty), [onDirtyChange, dirty]);
  useEffect(() => () => onDirtyChange?.(false), [onDirtyChange]);

  useReportDraft(draft, subject, !subject.isProposal && props.onSaveDraft === undefined);

  const body = <FormBody form={form} proposalExisting={props.proposalExisting ?? false} />;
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
