import { useState } from 'react';
import { View } from 'react-native';
import { endMinute, slotLabel, stableStringify, type TimeSlot } from '@/core';
import { t } from '@/i18n';
import { type FormKeeper, useKeptState } from '@/items';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Button, ConfirmationSheet, ConfirmationText, Sheet, SheetPresence, Text, TextButton } from '@/ui';
import { DurationSelection } from '../fields/DurationSelection';
import { TimeSelection } from '../fields/TimeSelection';
import { ConfirmDiscard } from './ConfirmDiscard';
import { reminderTitlesText } from './ruleTexts';
import { daysLater, durationUntil } from './slotDraft';

interface SlotEditorProps {
  /** Keeps what is typed here while the window changes its layout. */
  keeper?: FormKeeper;
  value: TimeSlot;
  /** A reminder has a start only. */
  reminder: boolean;
  /** The days on which this time comes, in words. */
  ruleLabel: string;
  canRemove: boolean;
  /** How many occurrences at this time were changed by themselves. */
  exceptionCount: number;
  linkedReminderTitles: readonly string[];
  onClose: () => void;
  onSave: (time: TimeSlot) => void;
  onRemove: () => void;
}

/** The page of one time of a schedule. */
export const SlotEditor = (props: SlotEditorProps) => {
  const { value, reminder, ruleLabel, canRemove, keeper, onClose, onSave, onRemove } = props;
  const { timeFormat } = usePreferences();
  const [time, setTime] = useKeptState(keeper, 'draft', value);
  const [asked, setAsked] = useState<'removal' | 'leaving' | null>(null);
  const { startMinute, duration } = time;
  const days = daysLater(time);

  const close = () => {
    if (stableStringify(value) === stableStringify(time)) onClose();
    else setAsked('leaving');
  };

  const removal = (
    <ConfirmationSheet
      title={t('repeat.slot.removeTitle')}
      destructive={false}
      confirmLabel={t('repeat.slot.remove')}
      onConfirm={onRemove}
      onCancel={() => setAsked(null)}
    >
      <ConfirmationText tone="ink">
        {t('repeat.slot.removeSummary', {
          rule: ruleLabel,
          time: slotLabel(value, timeFormat, reminder),
        })}
      </ConfirmationText>
      <ConfirmationText>
        {t('repeat.slot.removeImpact', {
          count: props.exceptionCount,
          reminders: reminderTitlesText(props.linkedReminderTitles),
        })}
      </ConfirmationText>
    </ConfirmationSheet>
  );

  const overlays = (
    <SheetPresence value={asked}>
      {(question) =>
        question === 'removal' ? (
          removal
        ) : (
          <ConfirmDiscard onDiscard={onClose} onKeep={() => setAsked(null)} />
        )
      }
    </SheetPresence>
  );

  return (
    <Sheet visible push title={t('repeat.slot.title')} onClose={close} overlays={overlays}>
      <View style={{ gap: spacing.md }}>
        <Text variant="bodySmall" tone="muted">
          {ruleLabel}
        </Text>
        <TimeSelection
          label={t('editor.time.start')}
          value={startMinute}
          onChange={(start) => setTime({ ...time, startMinute: start })}
        />
        {!reminder && (
          <>
            <View style={{ gap: spacing.xs }}>
              <TimeSelection
                label={t('editor.time.end')}
                value={endMinute(startMinute, duration)}
                onChange={(end) => setTime({ ...time, duration: durationUntil(time, end) })}
              />
              {days > 0 && (
                <Text variant="bodySmall" tone="muted">
                  {t('repeat.slot.endsLater', { days, minutes: duration })}
                </Text>
              )}
            </View>
            <DurationSelection value={duration} onChange={(next) => setTime({ ...time, duration: next })} />
          </>
        )}
        <Text variant="bodySmall" tone="muted">
          {t('repeat.slot.hint')}
        </Text>
        <Button onPress={() => onSave(time)}>{t('repeat.slot.save')}</Button>
        {canRemove && (
          <TextButton tone="danger" onPress={() => setAsked('removal')}>
            {t('repeat.slot.remove')}
          </TextButton>
        )}
      </View>
    </Sheet>
  );
};
