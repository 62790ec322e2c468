import { View } from 'react-native';
import { type DateKey, type DayMilestone, type MatterDay, matterDayMilestones } from '@/core';
import { dateLabel, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { FieldLabel, Icon, Text } from '@/ui';

const BAR_HEIGHT = 3;

const Milestone = ({ label, date, remaining, progress }: DayMilestone) => {
  const { colors } = usePreferences();
  const isReached = remaining <= 0;
  const dateText = dateLabel(date, { month: 'short', day: 'numeric', year: 'numeric' });
  return (
    <View style={{ flexDirection: 'row', gap: spacing.sm }}>
      <View style={{ paddingTop: 3 }}>
        <Icon name={isReached ? 'check-circle' : 'circle'} size={18} />
      </View>
      <View style={{ flex: 1, gap: 2 }}>
        <Text variant="itemTitle">{label}</Text>
        <Text variant="bodySmall" tone="muted">
          {isReached ? dateText : t('days.detail.milestoneAhead', { date: dateText, count: remaining })}
        </Text>
        {!isReached && (
          <View
            style={{
              height: BAR_HEIGHT,
              marginTop: spacing.xxs,
              borderRadius: radii.pill,
              backgroundColor: colors.line,
            }}
          >
            <View
              style={{
                width: `${progress * 100}%`,
                height: BAR_HEIGHT,
                borderRadius: radii.pill,
                backgroundColor: colors.ink,
              }}
            />
          </View>
        )}
      </View>
    </View>
  );
};

/** The round numbers of a day that counts up: those ahead, then those reached. */
export const Milestones = ({ day, today }: { day: MatterDay; today: DateKey }) => {
  const { colors } = usePreferences();
  return (
    <View style={{ gap: spacing.xs }}>
      <FieldLabel>{t('days.detail.milestones')}</FieldLabel>
      <View
        style={{
          gap: spacing.md,
          padding: spacing.md,
          borderRadius: radii.card,
          borderWidth: 1,
          borderColor: colors.line,
        }}
      >
        {matterDayMilestones(day, today).map((milestone) => (
          <Milestone key={milestone.label} {...milestone} />
        ))}
      </View>
    </View>
  );
};
