import { useRouter } from 'expo-router';
import { type DateKey, type MatterDay, matterDayDate, type Occurrence } from '@/core';
import { useSchedule } from '@/data';
import {
  DayDeletionConsequence,
  DeletionConfirmationContent,
  DeletionParagraph,
  dayDeletionLink,
  EventEditor,
} from '@/editor';
import { dateLabel, t } from '@/i18n';
import { useCalendarNavigation, useFormKeeper } from '@/items';
import { EventDetails } from '@/schedule';
import { ConfirmationSheet, ErrorLine, SheetPresence } from '@/ui';
import { DayEditor } from '../editor/DayEditor';
import { DayMenu } from '../list/DayMenu';
import { SortSheet } from '../list/SortSheet';
import { DayShare } from '../share/DayShare';
import { sheetOf } from './daysSheet';
import type { DaysView } from './useDaysScreen';

const shortDate = (date: DateKey): string => dateLabel(date, { month: 'short', day: 'numeric' });

const ArchiveQuestion = ({ view, day }: { view: DaysView; day: MatterDay }) => (
  <ConfirmationSheet
    title={t('days.archive.title')}
    destructive={false}
    busy={view.busy}
    confirmLabel={t('days.archive.confirm')}
    busyLabel={t('days.archive.busy')}
    onConfirm={() => void view.confirmArchive(day)}
    onCancel={view.close}
  >
    <DeletionConfirmationContent name={day.title} details={[shortDate(matterDayDate(day, view.today))]}>
      <DeletionParagraph>{t('days.archive.body')}</DeletionParagraph>
    </DeletionConfirmationContent>
  </ConfirmationSheet>
);

const DeleteQuestion = ({ view, day }: { view: DaysView; day: MatterDay }) => {
  const { events } = useSchedule();
  return (
    <ConfirmationSheet
      title={t('days.delete.title')}
      busy={view.busy}
      busyLabel={t('days.delete.busy')}
      onConfirm={() => void view.remove(day)}
      onCancel={view.close}
    >
      <DeletionConfirmationContent name={day.title} details={[shortDate(day.targetDate)]}>
        <DayDeletionConsequence link={dayDeletionLink(day, events)} />
      </DeletionConfirmationContent>
      <ErrorLine text={view.deleteError} />
    </ConfirmationSheet>
  );
};

/** Details and editor of an event that a day is linked to. */
const EventSheets = ({ view }: { view: DaysView }) => {
  const router = useRouter();
  const { showInSchedule } = useCalendarNavigation();
  const edited = sheetOf(view.sheet, 'eventEditor');
  const keeper = useFormKeeper(edited?.event.occurrenceId ?? null);
  const show = (event: Occurrence): void => {
    view.close();
    showInSchedule(event);
    router.navigate('/schedule');
  };
  return (
    <>
      <SheetPresence value={sheetOf(view.sheet, 'event')}>
        {({ event }) => (
          <EventDetails
            event={event}
            onNavigate={(linked) => view.open({ kind: 'event', event: linked })}
            onEdit={(target) => view.open({ kind: 'eventEditor', event: target })}
            onShowInSchedule={show}
            onClose={view.close}
          />
        )}
      </SheetPresence>
      <SheetPresence value={edited}>
        {({ event }) => (
          <EventEditor
            key={event.occurrenceId}
            date={event.displayDate}
            target={event}
            keeper={keeper}
            onClose={view.close}
          />
        )}
      </SheetPresence>
    </>
  );
};

/** Everything that opens over the days. */
export const DaysSheets = ({ view }: { view: DaysView }) => {
  const { sheet, days, today, close, open } = view;
  const stored = (id: string | undefined): MatterDay | undefined => days.find((day) => day.id === id);
  return (
    <>
      <SheetPresence value={sheetOf(sheet, 'sort')}>
        {() => (
          <SortSheet
            sort={view.sort}
            onClose={close}
            onChoose={(sort) => {
              view.choose({ sort });
              close();
            }}
          />
        )}
      </SheetPresence>
      <SheetPresence value={stored(sheetOf(sheet, 'menu')?.id)}>
        {(day) => (
          <DayMenu
            day={day}
            busy={view.busy}
            onClose={close}
            onPin={() => {
              close();
              view.pin(day);
            }}
            onEdit={() => open({ kind: 'editor', day })}
            onShare={() => open({ kind: 'share', day })}
            onArchive={() => void view.archive(day)}
            onDelete={() => view.askDelete(day)}
          />
        )}
      </SheetPresence>
      <SheetPresence value={sheetOf(sheet, 'archive')}>
        {({ day }) => <ArchiveQuestion view={view} day={day} />}
      </SheetPresence>
      <SheetPresence value={sheetOf(sheet, 'delete')}>
        {({ day }) => <DeleteQuestion view={view} day={day} />}
      </SheetPresence>
      <SheetPresence value={sheetOf(sheet, 'editor')}>
        {({ day, opening }) => (
          <DayEditor
            key={opening}
            storedDay={day}
            today={today}
            initialCount={view.filter === 'since' ? 'since' : 'to'}
            onClose={close}
            onSaved={view.saved}
          />
        )}
      </SheetPresence>
      <SheetPresence value={sheetOf(sheet, 'share')}>
        {({ day, opening }) => (
          <DayShare key={opening} day={stored(day.id) ?? day} today={today} onClose={close} />
        )}
      </SheetPresence>
      <EventSheets view={view} />
    </>
  );
};
