import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { InlineCheckbox, Text } from '@/ui';

export interface PlanReviewCheckProps {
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
    <View
      style={{
        gap: spacing.xxs,
        paddingTop: spacing.sm,
        paddingHorizontal: spacing.sm,
        borderRadius: radii.control,
        backgroundColor: colors.accentSoft,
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
    </View>
  );
};
