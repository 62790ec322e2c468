import { useState } from 'react';
import { View } from 'react-native';
import { type ScheduleItem, stableStringify } from '@/core';
import { syncUUID } from '@/data';
import { t } from '@/i18n';
import { type FormKeeper, useChildKeeper, useKeptState } from '@/items';
import { spacing } from '@/theme';
import { Button, ErrorLine, SelectionCard, Sheet, SheetPresence, Text } from '@/ui';
import { reminderLabel } from '@/wording';
import { DiscardQuestion } from '../DiscardQuestion';
import { makeReminder, REMINDER_OFFSETS } from '../form/reminderOffsets';
import { deliveryText, LinkedReminderRow } from './LinkedReminderRow';
import { ReminderDraftEditor } from './ReminderDraftEditor';
import { hasPresetOffset, remindersAt, withoutOffset, withoutReminder, withReminder } from './reminderList';
import type { ReminderParent } from './shownReminderTime';

interface ReminderPickerProps {
  /** Keeps what is typed here while the window changes its layout. */
  keeper?: FormKeeper;
  items: readonly ScheduleItem[];
  parent: ReminderParent;
  onDone: (items: ScheduleItem[]) => void;
  onClose: () => void;
}

interface EditedReminder {
  reminder: ScheduleItem;
  custom: boolean;
}

/** The page on which an event's reminders are ticked or made; its form gets them only with "done". */
export const ReminderPicker = ({ items, parent, keeper, onDone, onClose }: ReminderPickerProps) => {
  const [picked, setPicked] = useKeptState<ScheduleItem[]>(keeper, 'picked', () => [...items]);
  const [edited, setEdited] = useKeptState<EditedReminder | null>(keeper, 'edited', null);
  const reminderKeeper = useChildKeeper(keeper, 'reminderPage', edited);
  const [leaving, setLeaving] = useState(false);
  const [message, setMessage] = useState('');

  /** Nothing can come before a start that the clock skips. */
  const make = (use: (reminder: ScheduleItem) => void, offset?: number) => {
    const { date, startMinute, timeZone, repeat } = parent;
    const title = parent.title || t('editor.untitledEvent');
    let reminder: ScheduleItem;
    try {
      reminder = makeReminder(syncUUID(), title, date, startMinute, timeZone, repeat, offset);
    } catch {
      setMessage(t('reminder.draft.invalidTime'));
      return;
    }
    setMessage('');
    use(reminder);
  };
  const toggle = (offset: number) => {
    if (remindersAt(picked, offset).length > 0) setPicked(withoutOffset(picked, offset));
    else make((reminder) => setPicked([...picked, reminder]), offset);
  };
  const close = () => {
    if (stableStringify(picked) === stableStringify(items)) onClose();
    else setLeaving(true);
  };

  const overlays = (
    <>
      <SheetPresence value={edited}>
        {({ reminder, custom }) => (
          <ReminderDraftEditor
            key={reminder.id}
            keeper={reminderKeeper}
            item={reminder.titleFromEvent && !custom ? { ...reminder, title: parent.title } : reminder}
            parent={parent}
            custom={custom}
            onDone={(saved) => {
              setPicked(withReminder(picked, saved));
              setEdited(null);
            }}
            onClose={() => setEdited(null)}
          />
        )}
      </SheetPresence>
      <SheetPresence value={leaving}>
        {() => (
          <DiscardQuestion
            title={t('reminder.picker.discardTitle')}
            body={t('reminder.picker.discardBody')}
            onDiscard={onClose}
            onKeep={() => setLeaving(false)}
          />
        )}
      </SheetPresence>
    </>
  );

  return (
    <Sheet
      visible
      push
      title={t('reminder.picker.title')}
      onClose={close}
      overlays={overlays}
      footer={
        <Button onPress={() => onDone(picked)}>{t('reminder.picker.done', { count: picked.length })}</Button>
      }
    >
      <View style={{ gap: spacing.sm }}>
        <Text variant="bodySmall" tone="muted">
          {t('reminder.picker.description')}
        </Text>
        {REMINDER_OFFSETS.map((offset) => {
          const same = remindersAt(picked, offset);
          const label = reminderLabel(offset);
          return (
            <SelectionCard
              key={offset}
              multiple
              label={label}
              selected={same.length > 0}
              onPress={() => toggle(offset)}
            >
              <Text variant="input">{label}</Text>
              {same.length > 0 && (
                <Text variant="caption" tone="muted">
                  {same
                    .map(deliveryText)
                    .reduce((list, item) => t('reminder.picker.deliveryJoin', { list, item }))}
                </Text>
              )}
            </SelectionCard>
          );
        })}
        {picked
          .filter((reminder) => !hasPresetOffset(reminder))
          .map((reminder) => (
            <LinkedReminderRow
              key={reminder.id}
              reminder={reminder}
              parent={parent}
              onEdit={() => setEdited({ reminder, custom: false })}
              onRemove={() => setPicked(withoutReminder(picked, reminder.id))}
            />
          ))}
        <ErrorLine text={message} />
        <Button
          secondary
          icon="plus"
          onPress={() => make((reminder) => setEdited({ reminder, custom: true }))}
        >
          {t('reminder.picker.custom')}
        </Button>
      </View>
    </Sheet>
  );
};
