import { useEffect, useRef } from 'react';
import { View } from 'react-native';
import Animated, {
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withSpring,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { useCategories } from '@/data';
import type { LandingCard, LandingPlan, LandingSlot } from '@/items';
import { flipX, motion, reduceMotionFor } from '@/ui';
import { useStableCallback } from '../useStableCallback';
import { BLOCK_RADIUS, BlockFace } from './BlockFace';
import { cardLook, slotRectangle } from './landingCard';
import { ReminderMarker } from './ReminderMarker';

// With reduced motion there are no cards to move.
const reduceMotion = reduceMotionFor(false);

const fill = { position: 'absolute', top: 0, bottom: 0, left: 0, right: 0 } as const;

const columnsOf = (slot: LandingSlot | null): number => (slot?.shape === 'block' ? slot.columns : 1);

interface LandingCardViewProps {
  card: LandingCard;
  playing: boolean;
  /** The columns of the track before the first shown day. */
  offset: number;
  columnWidth: number;
  onFinished: () => void;
}

const LandingCardView = ({ card, playing, offset, columnWidth, onFinished }: LandingCardViewProps) => {
  const { categoryColors, reminderColor } = useCategories();
  const { kind, from, to, before, after, delay, ring } = card;
  const [startSlot, endSlot] = [from ?? to, to ?? from];
  const event = after ?? before;
  const finished = useStableCallback(onFinished);
  const progress = useSharedValue(0);
  const ringOpacity = useSharedValue(0);

  useEffect(() => {
    if (!playing) return;
    const report = (isFinished?: boolean): void => {
      'worklet';
      if (isFinished) scheduleOnRN(finished);
    };
    const run =
      kind === 'exit'
        ? withTiming(1, { ...motion.exit, reduceMotion }, report)
        : withSpring(1, { ...motion.settle, reduceMotion }, report);
    progress.set(withDelay(delay, run, reduceMotion));
    if (ring) {
      const appear = withTiming(1, { duration: motion.appear, reduceMotion });
      ringOpacity.set(withDelay(delay, appear, reduceMotion));
    }
  }, [playing, kind, delay, ring, progress, ringOpacity, finished]);

  const start = startSlot && slotRectangle(startSlot, offset, columnWidth);
  const end = endSlot && slotRectangle(endSlot, offset, columnWidth);
  const place = useAnimatedStyle(() => {
    if (!start || !end) return {};
    const part = progress.get();
    const { opacity, scale } = cardLook(kind, part);
    return {
      opacity,
      width: start.width + (end.width - start.width) * part,
      height: start.height + (end.height - start.height) * part,
      transform: [
        { translateX: (end.x - start.x) * part * flipX },
        { translateY: (end.y - start.y) * part },
        { scale },
      ],
    };
  });
  const oldFace = useAnimatedStyle(() => ({
    opacity: 1 - Math.min(1, Math.max(0, (progress.get() - 0.35) / 0.3)),
  }));
  const ringStyle = useAnimatedStyle(() => ({ opacity: ringOpacity.get() }));

  if (!start || !end || !endSlot || !event) return null;
  const isDot = endSlot.shape === 'dot';
  const ringColor = (isDot ? reminderColor : categoryColors(event.categoryId, event.colorId)).text;
  return (
    <Animated.View style={[{ position: 'absolute', start: start.x, top: start.y }, place]}>
      {isDot ? (
        <ReminderMarker items={[event]} nearby={false} style={fill} />
      ) : (
        <BlockFace event={event} width={end.width} columns={columnsOf(to)} style={fill} />
      )}
      {kind === 'move' && !isDot && before && after && (
        <Animated.View style={[fill, oldFace]}>
          <BlockFace event={before} width={start.width} columns={columnsOf(from)} style={fill} />
        </Animated.View>
      )}
      {ring && (
        <Animated.View
          style={[fill, { borderRadius: BLOCK_RADIUS, borderWidth: 2, borderColor: ringColor }, ringStyle]}
        />
      )}
    </Animated.View>
  );
};

interface LandingLayerProps extends Pick<LandingCardViewProps, 'playing' | 'offset' | 'columnWidth'> {
  plan: LandingPlan;
  onDone: () => void;
}

/** The cards that carry changed items to their new places. */
export const LandingLayer = ({ plan, onDone, ...card }: LandingLayerProps) => {
  const finished = useRef(0);
  const finish = useStableCallback(() => {
    finished.current += 1;
    if (finished.current === plan.cards.length) onDone();
  });
  return (
    <View aria-hidden pointerEvents="none" style={[fill, { zIndex: 4 }]}>
      {plan.cards.map((each) => (
        <LandingCardView key={each.key} {...card} card={each} onFinished={finish} />
      ))}
    </View>
  );
};
