import type { ReactNode } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { SectionLabel, SoftPanel, Text } from '@/ui';

/** Of what stands between the cards. */
export const planReviewLine = { paddingVertical: spacing.xs, paddingHorizontal: spacing.md } as const;

interface PlanReviewGroupProps {
  label: string;
  action: 'Create' | 'Update' | 'Delete';
  children: ReactNode;
}

/** One change of a plan with all that it touches: a single box, whose cards reach from side to side. */
export const PlanReviewGroup = ({ label, action, children }: PlanReviewGroupProps) => {
  const { colors } = usePreferences();
  return (
    <SoftPanel style={{ padding: 0, overflow: 'hidden', borderWidth: 1, borderColor: colors.line }}>
      <View
        style={[
          planReviewLine,
          { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
        ]}
      >
        <SectionLabel>{label}</SectionLabel>
        <Text variant="caption" tone={action === 'Delete' ? 'danger' : 'muted'}>
          {t('assistant.review.groupAction', { action: action.toLowerCase() })}
        </Text>
      </View>
      {children}
    </SoftPanel>
  );
};
