import { useWindowDimensions, View } from 'react-native';
import { stageLabel } from '@/customerBook';
import type { StageCount } from '@/data/schemas';
import { formatNumber, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Text, textEnd } from '@/ui';

// At the system's plain text size.
const LABEL_WIDTH = 72;
const COUNT_WIDTH = 32;
const BAR_HEIGHT = 12;

/** So that a single customer among thousands still shows. */
const LEAST_BAR = 4;

/** How many customers stand at each stage. */
export const StageBars = ({ stages }: { stages: readonly StageCount[] }) => {
  const { colors } = usePreferences();
  const { fontScale } = useWindowDimensions();
  const most = Math.max(1, ...stages.map(({ count }) => count));
  return (
    <View style={{ gap: spacing.xs }}>
      {stages.map(({ stage, count }) => (
        <View
          key={stage}
          accessible
          role="img"
          aria-label={t('team.a11y.count', { label: stageLabel(stage), count })}
          style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}
        >
          <Text variant="bodySmall" style={{ minWidth: LABEL_WIDTH * fontScale }}>
            {stageLabel(stage)}
          </Text>
          <View style={{ flex: 1 }}>
            <View
              style={{
                width: `${(count / most) * 100}%`,
                minWidth: count > 0 ? LEAST_BAR : 0,
                height: BAR_HEIGHT,
                borderRadius: radii.mark,
                backgroundColor: colors.accent,
              }}
            />
          </View>
          <Text variant="bodySmall" style={{ minWidth: COUNT_WIDTH * fontScale, textAlign: textEnd }}>
            {formatNumber(count)}
          </Text>
        </View>
      ))}
    </View>
  );
};
