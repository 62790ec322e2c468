import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { type AnimatedStyle, useAnimatedStyle } from 'react-native-reanimated';
import { radii } from '@/theme';
import { flipX, outOfReach } from '@/ui';
import { CARD_GAP } from '../list/DayCard';
import { pinnedLayer } from './pinnedLayer';
import type { DeckMoves } from './useDeckMoves';

interface DeckLayerProps {
  moves: DeckMoves;
  /** The card's own place among the days. */
  ordinal: number;
  count: number;
  width: number;
  height: number;
  onHeight: (height: number) => void;
  children: (foregroundStyle: AnimatedStyle<ViewStyle>) => ReactNode;
}

/** One card of the deck, at the place that the moves give it in every frame. */
export const DeckLayer = ({ moves, ordinal, count, width, height, onHeight, children }: DeckLayerProps) => {
  const { active, direction, progress } = moves;
  const layerStyle = useAnimatedStyle(() => {
    const place = (ordinal - active.get() + count) % count;
    const pose = pinnedLayer(place, count, progress.get(), width, direction.get(), height);
    return {
      opacity: pose.opacity,
      zIndex: pose.zIndex,
      transform: [{ translateX: pose.x * flipX }, { translateY: pose.y }, { scale: pose.scale }],
    };
  });
  const foregroundStyle = useAnimatedStyle(() => {
    const place = (ordinal - active.get() + count) % count;
    return {
      opacity: pinnedLayer(place, count, progress.get(), width, direction.get(), height).foregroundOpacity,
    };
  });
  return (
    <Animated.View
      onLayout={({ nativeEvent }) => onHeight(nativeEvent.layout.height)}
      style={[styles.layer, layerStyle]}
      {...(ordinal === moves.index ? null : outOfReach)}
    >
      <View style={styles.shadow} />
      {children(foregroundStyle)}
    </Animated.View>
  );
};

const styles = StyleSheet.create({
  layer: { position: 'absolute', top: 0, left: 0, right: 0 },
  shadow: {
    position: 'absolute',
    top: 0,
    left: 0,
    right: 0,
    bottom: CARD_GAP,
    borderRadius: radii.container,
    boxShadow: '0 4px 10px rgba(0,0,0,0.1)',
  },
});
