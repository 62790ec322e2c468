import { useSchedule } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { useAccount } from '@/session';
import { ConfirmationSheet, ConfirmationText, useSubmit } from '@/ui';
import { repeatText } from '@/wording';
import { forgetCustomer } from '../followUps/customerItems';
import { deleteEverywhere } from './customerDeletion';

export interface DeleteCustomerSheetProps {
  customerId: string;
  name: string;
  followUpCount: number;
  onClose: () => void;
  onDeleted: () => void;
}

/** Tells what goes with a customer before it is deleted. */
export const DeleteCustomerSheet = (props: DeleteCustomerSheetProps) => {
  const { customerId, name, followUpCount, onClose, onDeleted } = props;
  const { events, ready, setEvents } = useSchedule();
  const { timeFormat } = usePreferences();
  const { account } = useAccount();
  const { busy, error, submit } = useSubmit(onDeleted);
  const { reminders, kept, changed } = forgetCustomer(events, customerId);
  const userId = account?.user.id ?? '';
  return (
    <ConfirmationSheet
      title={t('customers.delete.title', { name })}
      confirmLabel={t('customers.delete.confirm')}
      busy={busy}
      busyLabel={t('ui.deleting')}
      onConfirm={() => submit(() => deleteEverywhere({ userId, customerId, setEvents }, changed || !ready))}
      onCancel={onClose}
    >
      <ConfirmationText tone="ink">{t('customers.delete.intro')}</ConfirmationText>
      <ConfirmationText>{`· ${t('customers.delete.data', { name, count: followUpCount })}`}</ConfirmationText>
      {reminders.map((reminder) => {
        const rule = repeatText(reminder.repeat, reminder.date, reminder, timeFormat);
        return (
          <ConfirmationText key={reminder.id}>
            {`· ${t('customers.delete.reminder', { name, rule })}`}
          </ConfirmationText>
        );
      })}
      {kept > 0 && <ConfirmationText>{t('customers.delete.schedule', { name })}</ConfirmationText>}
      <ConfirmationText tone="ink">{t('customers.delete.final')}</ConfirmationText>
      {error !== '' && (
        <ConfirmationText tone="danger" alert>
          {error}
        </ConfirmationText>
      )}
    </ConfirmationSheet>
  );
};
