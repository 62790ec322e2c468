import { router } from 'expo-router';
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { onForeground } from '@/platform/foreground';
import { useStore } from '@/state';
import { spacing } from '@/theme';
import { Button, Card, ConfirmationSheet, ConfirmationText, FormPage, Loading, SheetPresence } from '@/ui';
import { deviceAlarms } from '../alarms/deviceAlarms';
import { delivery } from '../delivery/delivery';
import { useNotifications } from '../status/NotificationProvider';
import { CheckRow } from './CheckRow';
import { ReminderTests } from './ReminderTests';
import { keepReminderCheck, readReminderCheck } from './reminderCheckState';
import { createReminderCheck, itemsOf } from './reminderCheckStore';

const leave = (): void => (router.canGoBack() ? router.back() : router.replace('/'));

/** Lists the phone's settings without which reminders come late or never, and leads to each of them. */
export const ReminderCheckPage = () => {
  const { retry } = useNotifications();
  const [store] = useState(() =>
    createReminderCheck({
      ...deviceAlarms,
      ...delivery,
      readState: readReminderCheck,
      keepState: keepReminderCheck,
      onForeground,
      onAllowed: retry,
      now: Date.now,
    }),
  );
  const check = useStore(store);
  useEffect(() => store.start(), [store]);

  const { status, family, asking } = check;
  const items = itemsOf(check);
  return (
    <FormPage
      title={t('reminderCheck.title')}
      body={t(status === null ? 'reminderCheck.unavailable' : 'reminderCheck.body')}
      error={check.error}
      onBack={leave}
      stickyFooter
      footer={<Button onPress={leave}>{t('reminderCheck.done')}</Button>}
    >
      {status === undefined && <Loading />}
      {status && (
        <View style={{ gap: spacing.xl }}>
          <Card>
            {items.map((item, index) => (
              <CheckRow
                key={item.key}
                item={item}
                family={family}
                first={index === 0}
                onPress={() => void store.open(item)}
              />
            ))}
          </Card>
          <ReminderTests check={check} store={store} />
        </View>
      )}
      <SheetPresence value={asking}>
        {(item) => (
          <ConfirmationSheet
            destructive={false}
            title={t('reminderCheck.ask.title', { item })}
            confirmLabel={t('reminderCheck.ask.yes')}
            cancelLabel={t('reminderCheck.ask.no')}
            onConfirm={() => store.answer(true)}
            onCancel={() => store.answer(false)}
          >
            <ConfirmationText>{t('reminderCheck.ask.body')}</ConfirmationText>
          </ConfirmationSheet>
        )}
      </SheetPresence>
    </FormPage>
  );
};
