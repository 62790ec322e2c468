import { type PropsWithChildren, useState } from 'react';
import { type StyleProp, useWindowDimensions, View, type ViewStyle } from 'react-native';
import type { Occurrence } from '@/core';
import { useCategories } from '@/data';
import { formatClock } from '@/i18n';
import { blockHeight, HOUR_HEIGHT } from '@/items';
import { usePreferences } from '@/preferences';
import { maxTextGrowth } from '@/theme';
import { Text } from '@/ui';
import { blockFaceForm, locationLines, PADDING, TIME_LINE, TITLE_LINE } from './blockFaceForm';

export const BLOCK_RADIUS = 12;

const titleStyle = { fontSize: 15, lineHeight: TITLE_LINE, fontWeight: '700' } as const;
const timeStyle = { fontSize: 13, lineHeight: TIME_LINE, fontWeight: '400' } as const;

interface BlockFaceProps {
  event: Occurrence;
  width: number;
  /** How many columns its cluster has. */
  columns: number;
  style?: StyleProp<ViewStyle>;
  showLocation?: boolean;
}

/** The face of an event's block. */
export const BlockFace = ({
  event,
  width,
  columns,
  style,
  showLocation = false,
  children,
}: PropsWithChildren<BlockFaceProps>) => {
  const { timeFormat } = usePreferences();
  const { categoryColors } = useCategories();
  const { fontScale } = useWindowDimensions();
  const growth = Math.min(fontScale, maxTextGrowth.line);
  const [titleHeight, setTitleHeight] = useState(TITLE_LINE);
  const { background, text: color } = categoryColors(event.categoryId, event.colorId);

  const { displayStartMinute: start, displayDuration: duration } = event;
  const { layout, times } = blockFaceForm({
    height: blockHeight(duration, HOUR_HEIGHT),
    width: (width - 2 * PADDING) / growth,
    duration,
    clock: timeFormat,
  });
  const startText = formatClock(start, timeFormat);
  const endText = formatClock(start + duration, timeFormat);

  const time = (text: string) => (
    <Text numberOfLines={1} maxFontSizeMultiplier={maxTextGrowth.line} style={[timeStyle, { color }]}>
      {text}
    </Text>
  );
  const details = () => {
    if (layout.compact) {
      return (
        // A time that the title leaves no room for falls onto a second line, which isn't shown.
        <View
          style={{
            height: TITLE_LINE * growth,
            overflow: 'hidden',
            flexDirection: 'row',
            flexWrap: 'wrap',
            alignItems: 'baseline',
            columnGap: PADDING,
          }}
        >
          <Text
            userContent
            numberOfLines={1}
            maxFontSizeMultiplier={maxTextGrowth.line}
            style={[titleStyle, { color }]}
          >
            {event.title}
          </Text>
          {times !== 'none' && time(startText)}
        </View>
      );
    }
    const titleLines = Math.min(layout.titleLines, Math.max(1, Math.round(titleHeight / TITLE_LINE)));
    const placeLines = showLocation && columns === 1 ? locationLines(layout, titleLines) : 0;
    return (
      <>
        <Text
          userContent
          numberOfLines={layout.titleLines}
          maxFontSizeMultiplier={maxTextGrowth.line}
          onLayout={({ nativeEvent }) => setTitleHeight(nativeEvent.layout.height)}
          style={[titleStyle, { color }]}
        >
          {event.title}
        </Text>
        {/* In the narrowest columns a clock text needs the padding too. */}
        {times !== 'none' && (
          <View style={{ marginTop: 3, marginEnd: -PADDING }}>
            {time(times === 'range' ? `${startText} – ${endText}` : startText)}
            {times === 'lines' && time(endText)}
          </View>
        )}
        {placeLines > 0 && event.location ? (
          <Text
            userContent
            numberOfLines={placeLines}
            maxFontSizeMultiplier={maxTextGrowth.line}
            style={[timeStyle, { color }]}
          >
            {event.location}
          </Text>
        ) : null}
      </>
    );
  };

  return (
    <View
      style={[
        {
          overflow: 'hidden',
          borderRadius: BLOCK_RADIUS,
          paddingHorizontal: PADDING,
          paddingVertical: layout.paddingVertical,
          backgroundColor: background,
        },
        style,
      ]}
    >
      {details()}
      {children}
    </View>
  );
};
