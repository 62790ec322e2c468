import { useState } from 'react';
import { Pressable, useWindowDimensions, View, type ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle } from 'react-native-reanimated';
import { type DateKey, type MatterDay, matterDayCount } from '@/core';
import { DayBackground, dayColors } from '@/dayArt';
import { t } from '@/i18n';
import { feedback } from '@/platform/feedback';
import { usePreferences } from '@/preferences';
import { radii } from '@/theme';
import { PRESSED_CARD_OPACITY, usePressFeedback } from '@/ui';
import { FeaturedCardContent, ListCardContent } from './DayCardContent';

export const FEATURED_HEIGHT = 280;
export const LIST_CARD_HEIGHT = 112;
/** Below every card. */
export const CARD_GAP = 10;

const FIRST_WIDTH = 345;

interface CardSize {
  width: number;
  height: number;
}
const LONG_PRESS = 400;
const OUTLINE = 5;

interface DayCardProps {
  day: MatterDay;
  today: DateKey;
  /** The tall form, as in the pinned deck. */
  featured?: boolean;
  featuredHeight?: number;
  /** Where it is known the card needs no measuring, which long lists feel. */
  width?: number;
  onOpen?: () => void;
  onMenu?: () => void;
  foregroundStyle?: AnimatedStyle<ViewStyle>;
  /** A card that only shows how the day looks takes no presses. */
  interactive?: boolean;
  selected?: boolean;
}

/** A day in a list. */
export const DayCard = ({
  day,
  today,
  featured = false,
  featuredHeight = FEATURED_HEIGHT,
  width,
  onOpen,
  onMenu,
  foregroundStyle,
  interactive = true,
  selected = false,
}: DayCardProps) => {
  const { colors } = usePreferences();
  const { pressed, ...handlers } = usePressFeedback();
  const height = featured ? featuredHeight : LIST_CARD_HEIGHT;
  const { fontScale } = useWindowDimensions();
  const [measured, setMeasured] = useState<CardSize | null>(null);
  // Only larger texts make a card higher than it is drawn.
  const isKnown = width !== undefined && fontScale <= 1;
  const size = (isKnown ? null : measured) ?? { width: width ?? FIRST_WIDTH, height };
  const { background, text } = dayColors(day);
  const count = matterDayCount(day, today);
  const Content = featured ? FeaturedCardContent : ListCardContent;
  const content = <Content day={day} count={count} color={text} minHeight={height} width={size.width} />;
  return (
    <View style={{ marginBottom: CARD_GAP }}>
      <View
        onLayout={
          isKnown
            ? undefined
            : ({ nativeEvent: { layout } }) => setMeasured({ width: layout.width, height: layout.height })
        }
        style={{
          borderRadius: radii.container,
          overflow: 'hidden',
          backgroundColor: background,
          opacity: pressed ? PRESSED_CARD_OPACITY : 1,
        }}
      >
        <DayBackground day={day} {...size} />
        {interactive ? (
          <Pressable
            {...handlers}
            role="button"
            aria-label={t('days.card.a11y', { title: day.title, value: count.value, label: count.label })}
            accessibilityActions={[{ name: 'showMenu', label: t('days.card.moreOptions') }]}
            onAccessibilityAction={({ nativeEvent }) => {
              if (nativeEvent.actionName === 'showMenu') onMenu?.();
            }}
            delayLongPress={LONG_PRESS}
            onLongPress={() => {
              feedback.longPress();
              onMenu?.();
            }}
            onPress={onOpen}
          >
            {foregroundStyle ? <Animated.View style={foregroundStyle}>{content}</Animated.View> : content}
          </Pressable>
        ) : (
          content
        )}
      </View>
      {selected && (
        <View
          style={{
            position: 'absolute',
            inset: -OUTLINE,
            borderRadius: radii.container + OUTLINE,
            borderWidth: 2,
            borderColor: colors.ink,
            pointerEvents: 'none',
          }}
        />
      )}
    </View>
  );
};
