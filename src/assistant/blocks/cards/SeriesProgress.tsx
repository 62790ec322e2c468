import { View } from 'react-native';
import type { B2SeriesProgress } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Icon, Text } from '@/ui';
import { changeCount, seriesSegments } from '../../presentation/cardWording';
import { useTopLine } from '../ReplyCard';

interface SeriesProgressProps {
  progress: B2SeriesProgress;
  rule: string;
  /** Of what is still to come. */
  color: string;
}

const BAR_HEIGHT = 6;

/** How far a repeating item has come. */
export const SeriesProgress = ({ progress, rule, color }: SeriesProgressProps) => {
  const { colors } = usePreferences();
  const { past, left, changes } = progress;
  return (
    <View style={[{ gap: spacing.xs, marginTop: spacing.xs, paddingTop: spacing.sm }, useTopLine()]}>
      <View style={{ flexDirection: 'row', gap: spacing.xs }}>
        <View style={{ paddingTop: 4 }}>
          <Icon name="repeat" size={14} color={colors.muted} />
        </View>
        <Text variant="bodySmall" tone="muted" style={{ flex: 1 }}>
          {rule}
        </Text>
        {changes.length > 0 && <Text variant="bodySmall">{changeCount(changes.length)}</Text>}
      </View>
      {left !== undefined && past + left > 0 && (
        <View aria-hidden style={{ flexDirection: 'row', gap: 2 }}>
          {[...seriesSegments(past, left).entries()].map(([place, { kind, weight }]) => (
            <View
              key={place}
              style={{
                flexGrow: weight,
                flexBasis: 0,
                height: BAR_HEIGHT,
                borderRadius: radii.pill,
                backgroundColor: kind === 'past' ? colors.line : color,
              }}
            />
          ))}
        </View>
      )}
      <View style={{ flexDirection: 'row', justifyContent: 'space-between', gap: spacing.xs }}>
        <Text variant="bodySmall" tone="muted">
          {left === undefined ? t('ask.series.progressOpen', { past }) : t('ask.series.past', { past })}
        </Text>
        {left !== undefined && (
          <Text variant="bodySmall" style={{ fontWeight: '600' }}>
            {t('ask.series.left', { left })}
          </Text>
        )}
      </View>
    </View>
  );
};
