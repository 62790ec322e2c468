import { useSchedule } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { useAccount } from '@/session';
import { ConfirmationSheet, ConfirmationText, useSubmit, useToday } from '@/ui';
import { repeatText } from '@/wording';
import { forgetCustomer } from '../followUps/customerItems';
import { inZone } from '../followUps/inZone';
import { deleteEverywhere } from './customerDeletion';

interface DeleteCustomerSheetProps {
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
  const { zone, timeFormat } = usePreferences();
  const today = useToday(zone);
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
        const { id, repeat, date } = inZone(reminder, zone, today);
        const rule = repeatText(repeat, date, reminder, timeFormat);
        return (
          <ConfirmationText key={id}>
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
