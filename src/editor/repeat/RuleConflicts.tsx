import { View } from 'react-native';
import type { ScheduleConflict, SchedulePattern } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { InlineCheckbox, Text } from '@/ui';
import { conflictText } from './ruleTexts';

const SHOWN_CONFLICTS = 8;

interface RuleConflictsProps {
  conflicts: readonly ScheduleConflict[];
  patterns: readonly SchedulePattern[];
  /** Whether times may overlap. */
  allowed: boolean;
  onAllow: (allowed: boolean) => void;
}

/** The times of a rule that come in one another's way. */
export const RuleConflicts = ({ conflicts, patterns, allowed, onAllow }: RuleConflictsProps) => {
  const { colors } = usePreferences();
  if (conflicts.length === 0) return null;
  // Three equal times conflict three times, which reads as one.
  const texts = new Set(conflicts.slice(0, SHOWN_CONFLICTS).map((each) => conflictText(each, patterns)));
  return (
    <View
      style={{
        gap: spacing.xs,
        padding: spacing.md,
        borderRadius: radii.card,
        borderWidth: 1,
        borderColor: colors.line,
      }}
    >
      <Text variant="label" style={{ fontWeight: '700' }}>
        {t('repeat.conflicts.title')}
      </Text>
      {[...texts].map((text) => (
        <Text key={text} variant="bodySmall">
          {text}
        </Text>
      ))}
      {conflicts.every(({ kind }) => kind === 'overlap') && (
        <InlineCheckbox
          label={t('repeat.conflicts.keepBoth')}
          checked={allowed}
          onPress={() => onAllow(!allowed)}
        />
      )}
    </View>
  );
};
