import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { InlineCheckbox, SoftPanel, Text } from '@/ui';

interface PlanReviewCheckProps {
  heading: string;
  description: string;
  label: string;
  accessibilityLabel: string;
  checked: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** The tick with which the user confirms one change of a plan. */
export const PlanReviewCheck = (props: PlanReviewCheckProps) => {
  const { colors } = usePreferences();
  return (
    <SoftPanel
      style={{
        gap: spacing.xxs,
        paddingTop: spacing.sm,
        paddingBottom: 0,
        // It closes its card.
        marginTop: spacing.xxs,
        marginHorizontal: -spacing.md,
        marginBottom: -spacing.md,
        borderRadius: 0,
      }}
    >
      <Text variant="label" style={{ fontWeight: '700' }}>
        {props.heading}
      </Text>
      <Text variant="caption">{props.description}</Text>
      <InlineCheckbox
        label={props.accessibilityLabel}
        displayLabel={props.label}
        checked={props.checked}
        disabled={props.disabled}
        color={colors.ink}
        onPress={props.onPress}
      />
    </SoftPanel>
  );
};
