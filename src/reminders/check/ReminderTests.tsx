import { t } from '@/i18n';
import { BroughtIntoView, Button, Section, Text } from '@/ui';
import { allDone } from './checkItems';
import { itemsOf, type ReminderCheck, type ReminderCheckStore } from './reminderCheckStore';

interface ReminderTestsProps {
  check: ReminderCheck;
  store: ReminderCheckStore;
}

/** Lets the user see for themselves whether a reminder arrives. */
export const ReminderTests = ({ check, store }: ReminderTestsProps) => {
  const { status, testing } = check;
  const canRing = status?.notifications && status.exactAlarm && status.fullScreen;
  return (
    <Section title={t('reminderCheck.test.title')}>
      <Text variant="body" tone="muted">
        {t(allDone(itemsOf(check)) ? 'reminderCheck.test.body' : 'reminderCheck.test.notDone')}
      </Text>
      <Button secondary onPress={() => void store.testNotification()}>
        {t('reminderCheck.test.notification')}
      </Button>
      {canRing && (
        <Button secondary onPress={() => void store.testAlarm()}>
          {t('reminderCheck.test.alarm')}
        </Button>
      )}
      {testing && (
        <BroughtIntoView>
          <Text variant="bodySmall" role="alert">
            {t('reminderCheck.test.scheduled', { kind: testing })}
          </Text>
        </BroughtIntoView>
      )}
    </Section>
  );
};
