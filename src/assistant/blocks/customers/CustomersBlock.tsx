import { router } from 'expo-router';
import { CustomerRow, contactDate, useCustomers, useDeviceDay } from '@/customerBook';
import type { B2CustomerCard } from '@/data/schemas';
import { t } from '@/i18n';
import { Card } from '@/ui';

interface CustomersBlockProps {
  cards: readonly B2CustomerCard[];
  /** Called before a customer's page opens. */
  onOpen?: () => void;
}

/** In place of the chat: above it would stand a second row of tabs, from which a second chat could be opened. */
const showCustomer = (id: string): void =>
  router.dismissTo({ pathname: '/customers/[id]', params: { id } }, { withAnchor: true });

const detailOf = ({ region, latestNote }: B2CustomerCard): string =>
  [region, latestNote].filter((text) => text !== '').join(' · ') || t('customers.row.new');

/** The customers that the assistant found. */
export const CustomersBlock = ({ cards, onOpen }: CustomersBlockProps) => {
  const now = useDeviceDay();
  // Only for their photos, which a reply doesn't carry.
  const customers = useCustomers();
  const photos = new Map(customers?.map(({ id, photoAt }) => [id, photoAt]));
  return (
    <Card>
      {cards.map((card, index) => (
        <CustomerRow
          key={card.id}
          id={card.id}
          photoAt={photos.get(card.id)}
          name={card.name}
          stage={card.stage}
          trailing={card.lastContactAt ? contactDate(card.lastContactAt, now) : ''}
          detail={detailOf(card)}
          separator={index > 0}
          onPress={() => {
            onOpen?.();
            showCustomer(card.id);
          }}
        />
      ))}
    </Card>
  );
};
