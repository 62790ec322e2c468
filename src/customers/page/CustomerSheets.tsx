import { router } from 'expo-router';
import type { CustomerDetail } from '@/data/schemas';
import { t } from '@/i18n';
import { ActionRow, Sheet, SheetPresence, useToast } from '@/ui';
import { DeleteCustomerSheet } from '../deletion/DeleteCustomerSheet';
import { ReminderSheet } from '../rhythm/ReminderSheet';
import { CustomerPhotoSheet } from '../sheets/CustomerPhotoSheet';
import { FollowUpSheet } from '../sheets/FollowUpSheet';
import { StageSheet } from '../sheets/StageSheet';

export type CustomerSheet = 'menu' | 'stage' | 'follow-up' | 'reminder' | 'photo' | 'delete';

interface CustomerSheetsProps extends CustomerDetail {
  sheet: CustomerSheet | null;
  onOpen: (sheet: CustomerSheet | null) => void;
}

/** The sheets of a customer's page, of which one is open at a time. */
export const CustomerSheets = ({ customer, followUps, sheet, onOpen }: CustomerSheetsProps) => {
  const { show } = useToast();
  const { id, name, stage, photoAt } = customer;
  const close = (): void => onOpen(null);
  const leave = (): void => {
    close();
    show(t('common.toast.deleted'));
    router.back();
  };
  return (
    <>
      <SheetPresence value={sheet === 'menu'}>
        {() => (
          <Sheet visible title={name} onClose={close}>
            <ActionRow
              icon="trash-2"
              destructive
              label={t('customers.delete')}
              onPress={() => onOpen('delete')}
            />
          </Sheet>
        )}
      </SheetPresence>
      <SheetPresence value={sheet === 'stage'}>
        {() => <StageSheet customerId={id} stage={stage} onClose={close} />}
      </SheetPresence>
      <SheetPresence value={sheet === 'follow-up'}>
        {() => <FollowUpSheet customerId={id} onClose={close} />}
      </SheetPresence>
      <SheetPresence value={sheet === 'reminder'}>
        {() => <ReminderSheet customer={customer} onClose={close} />}
      </SheetPresence>
      <SheetPresence value={sheet === 'photo'}>
        {() => <CustomerPhotoSheet customerId={id} name={name} hasPhoto={Boolean(photoAt)} onClose={close} />}
      </SheetPresence>
      <SheetPresence value={sheet === 'delete'}>
        {() => (
          <DeleteCustomerSheet
            customerId={id}
            name={name}
            followUpCount={followUps.length}
            onClose={close}
            onDeleted={leave}
          />
        )}
      </SheetPresence>
    </>
  );
};
