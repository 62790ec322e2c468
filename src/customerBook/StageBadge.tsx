import type { CustomerStage } from '@/data/schemas';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Text } from '@/ui';
import { stageLabel } from './stageLabel';

/** Looks like the kit's badge, but is a single text: lists draw many of them while they scroll. */
export const StageBadge = ({ stage }: { stage: CustomerStage }) => {
  const { colors } = usePreferences();
  return (
    <Text
      variant="caption"
      numberOfLines={1}
      style={{
        // Beside a long name only the name gives way.
        flexShrink: 0,
        paddingHorizontal: 10,
        paddingVertical: spacing.xxs,
        borderRadius: radii.pill,
        overflow: 'hidden',
        backgroundColor: colors.accentSoft,
      }}
    >
      {stageLabel(stage)}
    </Text>
  );
};
