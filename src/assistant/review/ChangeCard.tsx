import { View } from 'react-native';
import type { B2Change, B2Proposal } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, InlineCheckbox, SelectionCard, Text } from '@/ui';
import { checkReview, type ReviewState, toggleReview } from '../reviewState/reviewState';
import { ChangeContent } from './content/ChangeContent';
import { ChangeHeading } from './content/ChangeHeading';
import { CustomerChangeContent } from './content/CustomerChangeContent';
import { useSectionLine } from './content/useSectionLine';
import { checkText, editLabel, includeLabel, targetLabel } from './reviewTexts';

interface ChangeCardProps {
  change: B2Change;
  review: ReviewState & { proposal: B2Proposal };
  onReview: (review: ReviewState) => void;
  onEdit: (change: B2Change) => void;
  onTarget: (change: B2Change) => void;
  busy: boolean;
}

const Issues = ({ change: { issues } }: { change: B2Change }) =>
  issues.map((issue) => (
    <Text key={issue} variant="bodySmall" tone="muted">
      {issue}
    </Text>
  ));

/** One proposed change with the reminders that go with it: to be included, corrected and confirmed. */
export const ChangeCard = ({ change, review, onReview, onEdit, onTarget, busy }: ChangeCardProps) => {
  const { proposal, selected, checks } = review;
  const reminders = proposal.changes.filter(({ linkedTo }) => linkedTo === change.id);
  const toggle = (toggled: B2Change) => onReview(toggleReview(review, toggled));
  const actions = [
    { label: targetLabel(change), icon: 'crosshair', onPress: () => onTarget(change) },
    { label: editLabel(change), icon: 'edit-3', onPress: () => onEdit(change) },
  ] as const;
  return (
    <View style={{ gap: spacing.xs }}>
      <SelectionCard
        multiple
        selected={selected[change.id] ?? false}
        disabled={busy || change.blocked}
        label={includeLabel(change)}
        heading={<ChangeHeading change={change} proposal={proposal} onSoft={selected[change.id]} />}
        onPress={() => toggle(change)}
      >
        {change.afterCustomer || change.followUp ? (
          <CustomerChangeContent change={change} />
        ) : (
          <ChangeContent change={change} proposal={proposal} />
        )}
        {reminders.map((reminder) => (
          <LinkedReminder
            key={reminder.id}
            reminder={reminder}
            proposal={proposal}
            included={selected[reminder.id] ?? false}
            disabled={busy || reminder.blocked || change.blocked}
            onToggle={() => toggle(reminder)}
          />
        ))}
      </SelectionCard>
      <Issues change={change} />
      {actions.some(({ label }) => label) && (
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs }}>
          {actions.map(
            ({ label, icon, onPress }) =>
              label && (
                <Button key={label} secondary compact icon={icon} disabled={busy} onPress={onPress}>
                  {label}
                </Button>
              ),
          )}
        </View>
      )}
      {[change, ...reminders]
        .filter(({ id }) => selected[id])
        .flatMap((checked) =>
          checked.checks.map((check) => (
            <InlineCheckbox
              key={`${checked.id} ${check}`}
              label={checkText(checked, check)}
              checked={checks[checked.id]?.includes(check) ?? false}
              disabled={busy}
              onPress={() => onReview(checkReview(review, checked.id, check))}
            />
          )),
        )}
    </View>
  );
};

interface LinkedReminderProps {
  reminder: B2Change;
  proposal: B2Proposal;
  included: boolean;
  disabled: boolean;
  onToggle: () => void;
}

const LinkedReminder = ({ reminder, proposal, included, disabled, onToggle }: LinkedReminderProps) => (
  <View style={[useSectionLine(), { marginTop: spacing.sm, paddingTop: spacing.xs }]}>
    <InlineCheckbox
      label={t('ask.review.includeReminderA11y', {
        title: reminder.afterEvent?.title ?? t('common.reminder'),
      })}
      displayLabel={t('ask.review.includeLinkedReminder')}
      checked={included}
      disabled={disabled}
      onPress={onToggle}
    />
    <ChangeContent child change={reminder} proposal={proposal} />
    <Issues change={reminder} />
  </View>
);
