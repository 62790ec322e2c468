import type { ReactNode } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { SectionLabel, Text } from '@/ui';

export interface PlanReviewGroupProps {
  label: string;
  action: 'Create' | 'Update' | 'Delete';
  children: ReactNode;
}

/** One change of a plan with all that it touches. */
export const PlanReviewGroup = ({ label, action, children }: PlanReviewGroupProps) => {
  const { colors } = usePreferences();
  return (
    <View
      style={{
        gap: spacing.sm,
        padding: spacing.md,
        borderRadius: radii.container,
        backgroundColor: colors.accentSoft,
      }}
    >
      <View style={{ flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' }}>
        <SectionLabel>{label}</SectionLabel>
        <Text variant="caption" tone={action === 'Delete' ? 'danger' : 'muted'}>
          {t('assistant.review.groupAction', { action: action.toLowerCase() })}
        </Text>
      </View>
      {children}
    </View>
  );
};
