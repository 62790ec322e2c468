import { LoadState, openNewCustomer } from '@/customerBook';
import { t } from '@/i18n';
import { EmptyState } from '@/ui';
import type { ListContent } from './useCustomerLists';

interface NoRowsProps {
  content: ListContent;
  onRetry: () => void;
}

/** What stands in place of the customers while there are none to show. */
export const NoRows = ({ content: { query, view, status, error }, onRetry }: NoRowsProps) => {
  if (status !== 'loaded') return <LoadState error={error} onRetry={onRetry} />;
  if (query) {
    return (
      <EmptyState
        message={t('customers.notFound.title', { query })}
        action={{ label: t('customers.notFound.create', { query }), onPress: () => openNewCustomer(query) }}
      />
    );
  }
  if (view !== 'all') return <EmptyState message={t(`customers.empty.${view}`)} />;
  return (
    <EmptyState
      message={t('customers.empty.title')}
      action={{ label: t('customers.add'), primary: true, onPress: () => openNewCustomer() }}
    />
  );
};
