import { useState } from 'react';
import type { ScheduleItem } from '@/core';
import { t } from '@/i18n';
import { ConfirmationSheet, ConfirmationText, InfoButton } from '@/ui';
import { joinedList } from '../joinedList';
import { changeAllDay, type EndMode, makeSeriesAllDay } from './draftChanges';
import { reminderTitles } from './eventDraft';
import { FormPart } from './FormPart';
import { SwitchRow } from './SwitchRow';
import type { EventFormState } from './useEventForm';

function warning(stored: ScheduleItem | null, reminders: readonly string[]): string {
  return t('editor.allDayConfirm.body', {
    count: Object.keys(stored?.exceptions ?? {}).length,
    reminders: reminders.length > 0 ? joinedList(reminders) : t('editor.allDayConfirm.noLinkedReminders'),
  });
}

interface AllDayRowProps {
  form: EventFormState;
  mode: EndMode;
}

export const AllDayRow = ({ form, mode }: AllDayRowProps) => {
  const { draft, subject, change } = form;
  const [asking, setAsking] = useState(false);
  const label = t('editor.allDayToggle');

  const toggle = (allDay: boolean) => {
    // A series gives up its times for it.
    if (allDay && draft.repeat.patterns && !mode.single) setAsking(true);
    else change((current) => changeAllDay(current, allDay, mode));
  };
  const confirm = () => {
    change((current) => makeSeriesAllDay(current, mode, subject.stored));
    setAsking(false);
  };
  return (
    <FormPart>
      <SwitchRow
        label={label}
        value={draft.allDay}
        onChange={toggle}
        info={<InfoButton title={label}>{t('editor.allDay.info')}</InfoButton>}
      />
      <ConfirmationSheet
        visible={asking}
        title={t('editor.allDayConfirm.title')}
        destructive={false}
        confirmLabel={t('editor.allDayConfirm.confirm')}
        onConfirm={confirm}
        onCancel={() => setAsking(false)}
      >
        <ConfirmationText>{warning(subject.stored, reminderTitles(draft))}</ConfirmationText>
      </ConfirmationSheet>
    </FormPart>
  );
};
