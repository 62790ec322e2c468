import { useFocusEffect, useRouter, useScrollToTop } from 'expo-router';
import { useCallback, useDeferredValue, useMemo, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { isCompletable, type Occurrence, type OverdueOccurrence } from '@/core';
import { openCustomer, openNewCustomer, useCustomers, useFreshCustomers } from '@/customerBook';
import { useSchedule } from '@/data';
import { formatDay, t } from '@/i18n';
import { useCalendarNavigation, useFollowUp } from '@/items';
import { AskZolviEntry, askZolviRoom } from '@/mascot';
import { usePreferences } from '@/preferences';
import { useMissingReminderSettings } from '@/reminders';
import { pageGutter, spacing } from '@/theme';
import {
  ActionBanner,
  Card,
  EmptyState,
  ErrorLine,
  Loading,
  Page,
  ScreenHeader,
  Section,
  Text,
  useToday,
} from '@/ui';
import { type HomeCustomer, homePlan, overdueRows } from './homePlan';
import { QuietCustomers } from './QuietCustomers';
import { TaskRow } from './TaskRow';
import { taskTime } from './taskTexts';
import { useShownValue } from './useShownValue';

const DAY = { weekday: 'short', month: 'long', day: 'numeric' } as const;

interface TaskOptions {
  first: boolean;
  checkable?: boolean;
  daysLate?: number;
}

/** What there is to do now. */
export const HomeScreen = () => {
  const router = useRouter();
  const customers = useCustomers();
  useFreshCustomers();
  const missingSettings = useMissingReminderSettings() ?? 0;
  const { events, ready, error } = useShownValue(useSchedule());
  const { zone, timeFormat } = usePreferences();
  const { openDetails } = useCalendarNavigation();
  const { doneAt, markDone } = useFollowUp();
  const today = useToday(zone);
  const plan = useMemo(
    () => homePlan(events, customers ?? [], today, zone),
    [events, customers, today, zone],
  );
  const customersById = useMemo(
    () => new Map(customers?.map((customer) => [customer.id, customer])),
    [customers],
  );

  // The days ahead lie below today's rows and are drawn in the pauses after them.
  const upcoming = useDeferredValue(plan.upcoming, []);

  // What the user ticks off stays in its place until they leave.
  const [ticked, setTicked] = useState<readonly OverdueOccurrence[]>([]);
  useFocusEffect(useCallback(() => () => setTicked([]), []));
  const overdue = overdueRows(plan.overdue, ticked);

  const scroller = useRef<ScrollView>(null);
  useScrollToTop(scroller);

  const toggle = (occurrence: Occurrence, done: boolean, daysLate: number | undefined): void => {
    if (!done && daysLate !== undefined) {
      setTicked((rows) =>
        rows.some((row) => row.occurrence.occurrenceId === occurrence.occurrenceId)
          ? rows
          : [...rows, { occurrence, daysLate }],
      );
    }
    void markDone(occurrence, !done);
  };

  const open = (occurrence: Occurrence, customer: HomeCustomer | undefined): void => {
    if (customer) {
      openCustomer(customer.id);
      return;
    }
    router.navigate('/schedule');
    openDetails(occurrence);
  };

  const task = (occurrence: Occurrence, { first, checkable = false, daysLate }: TaskOptions) => {
    const done = doneAt(occurrence) !== undefined;
    const customer = customersById.get(occurrence.customerId ?? '');
    return (
      <TaskRow
        key={occurrence.occurrenceId}
        item={occurrence}
        time={taskTime(occurrence, timeFormat, daysLate)}
        done={done}
        customer={customer}
        first={first}
        onPress={() => open(occurrence, customer)}
        onToggle={
          checkable && isCompletable(occurrence) ? () => toggle(occurrence, done, daysLate) : undefined
        }
      />
    );
  };

  return (
    <Page>
      <ScreenHeader title={formatDay(today, DAY)} />
      <ScrollView
        ref={scroller}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={{
          gap: spacing.xl,
          paddingHorizontal: pageGutter,
          paddingTop: spacing.xs,
          paddingBottom: askZolviRoom,
        }}
      >
        {missingSettings > 0 && (
          <ActionBanner
            message={t('home.permission', { count: missingSettings })}
            action={t('home.permission.action')}
            onPress={() => router.push('/reminder-check')}
          />
        )}
        {customers?.length === 0 && (
          <EmptyState
            message={t('customers.empty.title')}
            action={{ label: t('customers.add'), primary: true, onPress: () => openNewCustomer() }}
          />
        )}
        <Section title={t('home.today')}>
          {overdue.length + plan.today.length > 0 && (
            <Card>
              {overdue.map(({ occurrence, daysLate }, index) =>
                task(occurrence, { first: index === 0, checkable: true, daysLate }),
              )}
              {plan.today.map((occurrence, index) =>
                task(occurrence, { first: overdue.length + index === 0, checkable: true }),
              )}
            </Card>
          )}
          {!ready && <Loading />}
          <ErrorLine text={error} />
          {/* A schedule that could not be read, or not yet, is not an empty one. */}
          {ready && error === null && overdue.length + plan.today.length === 0 && (
            <EmptyState
              message={t('home.today.empty')}
              action={{
                label: t('home.today.add'),
                onPress: () => router.navigate({ pathname: '/schedule', params: { add: '1' } }),
              }}
            />
          )}
        </Section>
        {upcoming.length > 0 && (
          <Section title={t('home.upcoming')}>
            {upcoming.map(({ date, items }) => (
              <View key={date} style={{ gap: spacing.xs, marginBottom: spacing.xxs }}>
                <Text variant="label" tone="muted">
                  {formatDay(date, DAY)}
                </Text>
                <Card>{items.map((occurrence, index) => task(occurrence, { first: index === 0 }))}</Card>
              </View>
            ))}
          </Section>
        )}
        {plan.quiet.length > 0 && (
          <Section title={t('home.quiet')}>
            <QuietCustomers quiet={plan.quiet} />
          </Section>
        )}
      </ScrollView>
      <AskZolviEntry />
    </Page>
  );
};
