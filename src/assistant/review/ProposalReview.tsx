import { type ReactNode, useRef } from 'react';
import { type ScrollView, View } from 'react-native';
import type { B2Change, B2Proposal } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, Sheet, Text } from '@/ui';
import { type ReviewState, reviewReady, selectionProblem } from '../reviewState/reviewState';
import { ChangeCard } from './ChangeCard';
import { EndInView } from './EndInView';
import { applyLabel, checkAll, needsCheckAll, offersCheckAll, reviewCaption } from './reviewTexts';

interface ProposalReviewProps {
  review: ReviewState & { proposal: B2Proposal };
  onReview: (review: ReviewState) => void;
  onClose: () => void;
  onEdit: (change: B2Change) => void;
  onTarget: (change: B2Change) => void;
  onApply: () => void;
  busy: boolean;
  error: string;
  /** An earlier save must be settled first. */
  pendingExecution: boolean;
  onResume: () => void;
  /** The editors, above this sheet. */
  overlays: ReactNode;
}

/** Where the user checks what the assistant proposes, before anything is saved. */
export const ProposalReview = (props: ProposalReviewProps) => {
  const { review, onReview, busy } = props;
  const { changes } = review.proposal;
  const scroller = useRef<ScrollView>(null);
  const confirmAll = offersCheckAll(review) && (
    <Button secondary disabled={busy || !needsCheckAll(review)} onPress={() => onReview(checkAll(review))}>
      {t('ask.review.checkAll')}
    </Button>
  );
  return (
    <Sheet
      visible
      card
      wideSize="large"
      title={t('ask.review.title')}
      preserveScrollPosition
      scrollRef={scroller}
      dismissDisabled={busy}
      onClose={props.onClose}
      overlays={props.overlays}
      footer={<ReviewFooter {...props} />}
    >
      <View style={{ gap: spacing.md }}>
        <View style={{ gap: spacing.xxs }}>
          <Text variant="heading" role="heading">
            {t('ask.review.heading')}
          </Text>
          <Text variant="bodySmall" tone="muted">
            {t('ask.review.intro')}
          </Text>
        </View>
        {confirmAll}
        {changes
          .filter(({ linkedTo }) => !linkedTo)
          .map((change) => (
            <ChangeCard
              key={change.id}
              change={change}
              review={review}
              onReview={onReview}
              onEdit={props.onEdit}
              onTarget={props.onTarget}
              busy={busy}
            />
          ))}
        {confirmAll}
        <ErrorLine text={props.error} />
        <EndInView scroller={scroller} news={props.error} />
      </View>
    </Sheet>
  );
};

type ReviewFooterProps = Pick<
  ProposalReviewProps,
  'review' | 'onApply' | 'onResume' | 'busy' | 'pendingExecution'
>;

const ReviewFooter = ({ review, onApply, onResume, busy, pendingExecution }: ReviewFooterProps) => (
  <View style={{ gap: spacing.xs }}>
    <Text variant="caption" tone="muted">
      {reviewCaption(review)}
    </Text>
    <ErrorLine text={selectionProblem(review)} />
    {pendingExecution ? (
      <Button disabled={busy} onPress={onResume}>
        {t('ask.checkPreviousConfirmation')}
      </Button>
    ) : (
      <Button
        busy={busy}
        busyLabel={t('ask.review.applying')}
        disabled={!reviewReady(review)}
        onPress={onApply}
      >
        {applyLabel(review)}
      </Button>
    )}
  </View>
);
