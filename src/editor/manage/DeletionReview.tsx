import { memo } from 'react';
import { View } from 'react-native';
import type { DateKey } from '@/core';
import { useSchedule } from '@/data';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { ConfirmationActions, ErrorLine, Sheet, Text } from '@/ui';
import { isReviewed, type ManageReview } from './bulkPlans';
import { OperationReview } from './OperationReview';
import type { BulkActions } from './useBulkActions';
import { useGrowingCount } from './useGrowingCount';

interface DeletionReviewProps {
  review: ManageReview;
  actions: BulkActions;
  today: DateKey;
}

/** What was deleted stays on the sheet while it leaves the screen. */
const isClosing = (_before: DeletionReviewProps, { actions }: DeletionReviewProps): boolean =>
  actions.deletion.review === null;

/** Every deletion with what it takes along, each to be ticked before any is made. */
export const DeletionReview = memo(({ review, actions, today }: DeletionReviewProps) => {
  const { error: storeError } = useSchedule();
  const { deletion, busy, error } = actions;
  const { operations, events } = review;
  const { count, onScrollMetrics } = useGrowingCount(operations.length);
  return (
    <Sheet
      visible
      card
      title={t('manage.review.title')}
      onClose={deletion.close}
      dismissDisabled={busy}
      onScrollMetrics={onScrollMetrics}
      footer={
        <View style={{ gap: spacing.sm }}>
          <ErrorLine text={error} />
          <ConfirmationActions
            confirmLabel={t('manage.review.confirm', { count: operations.length })}
            busy={busy}
            disabled={storeError !== null || !isReviewed(review, deletion.ticks)}
            onConfirm={deletion.confirm}
            onCancel={deletion.close}
          />
        </View>
      }
    >
      <View style={{ gap: spacing.md }}>
        <Text variant="bodySmall">{t('manage.review.intro')}</Text>
        {operations.slice(0, count).map((operation) => (
          <OperationReview
            key={operation.operationId}
            operation={operation}
            events={events}
            date={today}
            confirmed={deletion.ticks[operation.operationId] === true}
            disabled={busy}
            onConfirm={() => deletion.tick(operation.operationId)}
            onChange={deletion.change}
          />
        ))}
      </View>
    </Sheet>
  );
}, isClosing);
