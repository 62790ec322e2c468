import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { DateSelection, DurationSelection, TimeSelection } from '../fields';
import {
  changeCrossDay,
  changeDuration,
  changeEnd,
  changeEndTime,
  changeStart,
  type EndMode,
  shownEndMinute,
} from './draftChanges';
import { draftEnd } from './eventDraft';
import { FormPart } from './FormPart';
import type { FormRows } from './formRows';
import { SwitchRow } from './SwitchRow';
import type { EventFormState } from './useEventForm';

interface TimeRowsProps {
  form: EventFormState;
  rows: FormRows;
  mode: EndMode;
}

/** When the item begins and ends. */
export const TimeRows = ({ form, rows, mode }: TimeRowsProps) => {
  const { draft, change } = form;
  const endDate = (
    <DateSelection
      label={t('editor.date.end')}
      value={draftEnd(draft).date}
      onChange={(date) => change((current) => changeEnd(current, date, mode))}
    />
  );
  return (
    <>
      {rows.endDate && <FormPart>{endDate}</FormPart>}
      {rows.reminderTime && (
        <FormPart>
          <TimeSelection
            value={draft.startMinute}
            onChange={(startMinute) => change((current) => ({ ...current, startMinute }))}
          />
        </FormPart>
      )}
      {rows.eventTimes && (
        <>
          <FormPart>
            <View style={{ flexDirection: 'row', gap: spacing.sm }}>
              <View style={{ flex: 1 }}>
                <TimeSelection
                  label={t('editor.time.start')}
                  value={draft.startMinute}
                  onChange={(minute) => change((current) => changeStart(current, minute, mode))}
                />
              </View>
              <View style={{ flex: 1 }}>
                <TimeSelection
                  label={t('editor.time.end')}
                  value={shownEndMinute(draft)}
                  onChange={(minute) => change((current) => changeEndTime(current, minute, mode))}
                />
              </View>
            </View>
          </FormPart>
          <FormPart>
            <DurationSelection
              value={draft.duration}
              onChange={(duration) => change((current) => changeDuration(current, duration, mode))}
            />
          </FormPart>
        </>
      )}
      {rows.crossDay && (
        <FormPart>
          <SwitchRow
            label={t('editor.endsOnAnotherDay')}
            value={draft.crossDay}
            onChange={(crossDay) => change((current) => changeCrossDay(current, crossDay, mode))}
          />
          {draft.crossDay && endDate}
        </FormPart>
      )}
    </>
  );
};
