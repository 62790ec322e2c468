import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Keyboard } from 'react-native';
import type { EditScope, Occurrence } from '@/core';
import { t } from '@/i18n';
import { Sheet, SheetPresence } from '@/ui';
import { DiscardQuestion } from '../DiscardQuestion';
import { ScheduleDeletionSheet } from '../deletion/ScheduleDeletionSheet';
import { EventForm } from '../form/EventForm';
import type { EventFormHandle, EventFormProps } from '../form/useEventForm';

interface EventEditorProps
  extends Omit<EventFormProps, 'target' | 'onDirtyChange' | 'onDeleteRequest' | 'layout' | 'ref'> {
  target: Occurrence;
  /** Another form is to take its place: it closes as by its own button, unless the user goes on with it. */
  leaves?: boolean;
  onKeep?: () => void;
}

/** The sheet in which a stored event or reminder is changed. */
export const EventEditor = ({ leaves = false, onKeep, ...props }: EventEditorProps) => {
  const { target, onClose } = props;
  const form = useRef<EventFormHandle>(null);
  const [dirty, setDirty] = useState(false);
  const [asking, setAsking] = useState(false);
  const [deletionScope, setDeletionScope] = useState<EditScope | null>(null);
  const itemType = target.itemType;

  const close = () => {
    Keyboard.dismiss();
    if (form.current?.isDirty()) setAsking(true);
    else onClose();
  };
  const leave = useEffectEvent(close);
  useEffect(() => {
    if (leaves) leave();
  }, [leaves]);
  const overlays = (
    <>
      <SheetPresence value={deletionScope}>
        {(scope) => (
          <ScheduleDeletionSheet
            target={target}
            initialScope={scope}
            onCancel={() => setDeletionScope(null)}
            onDeleted={onClose}
          />
        )}
      </SheetPresence>
      <SheetPresence value={asking}>
        {() => (
          <DiscardQuestion
            title={t('editor.discard.editTitle', { itemType })}
            body={t('editor.discard.editBody')}
            onDiscard={onClose}
            onKeep={() => {
              setAsking(false);
              onKeep?.();
            }}
          />
        )}
      </SheetPresence>
    </>
  );
  return (
    <EventForm
      {...props}
      ref={form}
      onDirtyChange={setDirty}
      onDeleteRequest={setDeletionScope}
      layout={(body, footer) => (
        <Sheet
          visible
          card
          preserveScrollPosition
          protectDismiss={dirty}
          title={t('editor.editTitle', { itemType })}
          onClose={close}
          footer={footer}
          overlays={overlays}
        >
          {body}
        </Sheet>
      )}
    />
  );
};
