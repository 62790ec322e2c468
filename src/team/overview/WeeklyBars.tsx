import { View } from 'react-native';
import { isDateKey } from '@/core';
import type { TeamWeek } from '@/data/schemas';
import { formatDay, formatNumber, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { maxTextGrowth, radii } from '@/theme';
import { Text } from '@/ui';
import { totalOf } from './memberOrder';

const CHART_HEIGHT = 112;
const COLUMN_HEIGHT = 96;
const BAR_HEIGHT = 76;
const LEAST_BAR = 2;

const DAY = { month: 'long', day: 'numeric' } as const;

/** The heights of the weeks' bars, which the largest total fills. */
export function barHeights(totals: readonly number[]): number[] {
  const scale = Math.max(1, ...totals);
  return totals.map((total) => Math.max(LEAST_BAR, (total / scale) * BAR_HEIGHT));
}

/** What was done week by week, oldest first. */
export const WeeklyBars = ({ weeks: given }: { weeks: readonly TeamWeek[] }) => {
  const { colors } = usePreferences();
  const weeks = given.filter(({ start }) => isDateKey(start));
  const totals = weeks.map(({ counts }) => totalOf(counts));
  const heights = barHeights(totals);
  const [first] = weeks;
  return (
    <View>
      <View style={{ height: CHART_HEIGHT, flexDirection: 'row', alignItems: 'flex-end' }}>
        {weeks.map(({ start }, index) => (
          <View
            key={start}
            accessible
            role="img"
            aria-label={t('team.trend.a11y', { date: formatDay(start, DAY), count: totals[index] ?? 0 })}
            style={{ flex: 1, height: COLUMN_HEIGHT, alignItems: 'center', justifyContent: 'flex-end' }}
          >
            <Text variant="caption" tone="muted" numberOfLines={1} maxFontSizeMultiplier={maxTextGrowth.line}>
              {formatNumber(totals[index] ?? 0)}
            </Text>
            <View
              style={{
                width: '70%',
                height: heights[index],
                borderTopLeftRadius: radii.mark,
                borderTopRightRadius: radii.mark,
                backgroundColor: index === weeks.length - 1 ? colors.accent : colors.muted,
              }}
            />
          </View>
        ))}
      </View>
      {first && (
        <View aria-hidden style={{ flexDirection: 'row', justifyContent: 'space-between', marginTop: 4 }}>
          <Text variant="caption" tone="muted">
            {formatDay(first.start, DAY)}
          </Text>
          <Text variant="caption" tone="muted">
            {t('team.trend.thisWeek')}
          </Text>
        </View>
      )}
    </View>
  );
};
