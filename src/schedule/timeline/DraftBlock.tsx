import { View } from 'react-native';
import type { Occurrence } from '@/core';
import { useCategories } from '@/data';
import { formatClock, t } from '@/i18n';
import { HOUR_HEIGHT, minutesToHeight, PILL_SIZE } from '@/items';
import { usePreferences } from '@/preferences';
import { maxTextGrowth } from '@/theme';
import { Text } from '@/ui';
import { BLOCK_RADIUS } from './BlockFace';

const LEAST_HEIGHT = 22;
const TWO_LINES_FROM = 45;

interface DraftBlockProps {
  event: Occurrence;
  left: number;
  width: number;
}

/** The item that is being edited, where it would stand. */
export const DraftBlock = ({ event, left, width }: DraftBlockProps) => {
  const { timeFormat } = usePreferences();
  const { categoryColors } = useCategories();
  const { background, text } = categoryColors(event.categoryId, event.colorId);
  const { title, displayStartMinute: start, displayDuration: duration } = event;
  const isReminder = event.itemType === 'reminder';
  const isTall = !isReminder && duration >= TWO_LINES_FROM;
  const top = minutesToHeight(start, HOUR_HEIGHT);
  return (
    <View
      accessible
      pointerEvents="none"
      aria-label={t('schedule.timeline.draftA11y', { title, time: formatClock(start, timeFormat) })}
      style={{
        position: 'absolute',
        zIndex: 4,
        top: isReminder ? top - PILL_SIZE / 2 : top + 2,
        start: left + 2,
        width: width - 4,
        height: isReminder ? PILL_SIZE : Math.max(LEAST_HEIGHT, minutesToHeight(duration, HOUR_HEIGHT) - 4),
        overflow: 'hidden',
        paddingHorizontal: 8,
        paddingVertical: isReminder ? 2 : 6,
        borderRadius: BLOCK_RADIUS,
        borderWidth: 1.5,
        borderStyle: 'dashed',
        borderColor: text,
        backgroundColor: background,
      }}
    >
      <Text
        userContent
        numberOfLines={isTall ? 2 : 1}
        maxFontSizeMultiplier={maxTextGrowth.line}
        style={{ fontSize: 15, lineHeight: 20, fontWeight: '700', color: text }}
      >
        {title}
      </Text>
      {isTall && (
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={maxTextGrowth.line}
          style={{ fontSize: 13, lineHeight: 18, color: text }}
        >
          {`${formatClock(start, timeFormat)} – ${formatClock(start + duration, timeFormat)}`}
        </Text>
      )}
    </View>
  );
};
