import { router, useSegments } from 'expo-router';
import { useEffect, useEffectEvent, useState } from 'react';
import { openCustomer } from '@/customerBook';
import { localRepository, useSchedule } from '@/data';
import { t } from '@/i18n';
import { scheduleReferenceOccurrence, snoozeChoices, useCalendarNavigation, useFollowUp } from '@/items';
import { usePreferences } from '@/preferences';
import { listenForReminderOpens, notificationReference } from '@/reminders';
import { useAccount } from '@/session';
import { useStore } from '@/state';
import { InfoSheet, SheetPresence, Text } from '@/ui';
import { answerReminder, type ReminderPlace } from './answerReminder';
import { stackShown } from './stackShown';
import { type ReminderOpen, withOpen } from './waitingOpens';

interface WaitingPlace extends ReminderPlace {
  /** Whose reminder it was: nobody else who signs in gets to see it. */
  ownerId: string | null;
}

/** Leads from a delivered reminder to its item, and does what the reminder's buttons say. */
export const NotificationNavigation = () => {
  const { events, ready, error } = useSchedule();
  const { zone } = usePreferences();
  const { ready: accountReady, account } = useAccount();
  const userId = account?.user.id;
  const { openDetails } = useCalendarNavigation();
  const followUp = useFollowUp();
  const canOpen = useStore(stackShown);
  const [waiting, setWaiting] = useState<readonly ReminderOpen[]>([]);
  const [place, setPlace] = useState<WaitingPlace | null>(null);
  const [isGone, setIsGone] = useState(false);
  const [page] = useSegments();

  useEffect(
    () =>
      listenForReminderOpens(async (payload, action) => {
        const reference = notificationReference(payload);
        if (!reference) return;
        const isStored = await new Promise<boolean>((onAnswered) =>
          setWaiting((opens) => withOpen(opens, { ...reference, action, onAnswered })),
        );
        if (!isStored) throw new Error('Not stored: the reminder stays.');
      }),
    [],
  );

  const act = useEffectEvent(async ({ id, key, action, onAnswered }: ReminderOpen) => {
    const occurrence = scheduleReferenceOccurrence(events, id, key, zone);
    const [inOneHour] = snoozeChoices(Date.now(), zone);
    const answer = await answerReminder(action, occurrence, followUp, inOneHour?.to);
    onAnswered(answer.isStored);
    // Where the session has ended, the schedule is still that of its user.
    const ownerId = userId ?? (await localRepository.read()).sourceOwnerId;
    setPlace({ ...answer.place, ownerId });
  });
  const canAct = ready && error === null && accountReady;
  useEffect(() => {
    if (!canAct || waiting.length === 0) return;
    setWaiting((opens) => opens.filter((open) => !waiting.includes(open)));
    void (async () => {
      for (const open of waiting) await act(open);
    })();
  }, [canAct, waiting]);

  const show = useEffectEvent(({ ownerId, customerId, details, isGone: gone = false }: WaitingPlace) => {
    setPlace(null);
    if (ownerId !== null && ownerId !== userId) return;
    setIsGone(gone);
    // The chat gives way: above it would stand other tabs, from which a second chat could save the same once more.
    const leavesChat = page === 'zolvi';
    if (customerId) {
      const customer = { pathname: '/customers/[id]', params: { id: customerId } } as const;
      if (leavesChat) router.dismissTo(customer, { withAnchor: true });
      else openCustomer(customerId);
      return;
    }
    if (leavesChat) router.dismissTo('/schedule');
    else router.navigate('/schedule');
    if (details) openDetails(details);
  });
  useEffect(() => {
    if (canOpen && place) show(place);
  }, [canOpen, place]);

  return (
    <SheetPresence value={isGone}>
      {() => (
        <InfoSheet title={t('schedule.notificationUnavailable.title')} onClose={() => setIsGone(false)}>
          <Text variant="body" tone="muted">
            {t('schedule.notificationUnavailable.body')}
          </Text>
        </InfoSheet>
      )}
    </SheetPresence>
  );
};
