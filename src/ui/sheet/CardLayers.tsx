import { type PropsWithChildren, useEffect, useLayoutEffect, useRef } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withSpring,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { scheduleOnRN } from 'react-native-worklets';
import { givePageFocus } from '@/platform/pageFocus';
import { useStore } from '@/state';
import { scrimColor } from '@/theme';
import { usePageProgress } from '../motion';
import { outOfReach, reachOf } from '../panel/outOfReach';
import { flipX } from '../text';
import { coverLastPress } from '../theme-surface';
import { AboveKeyboard } from './AboveKeyboard';
import type { CardLayer, CardLayerStore } from './cardLayerStore';
import { goesBackOnRelease } from './dragRules';
import { edgePan } from './edgePan';
import { pushShadow } from './pushShadow';
import { PUSH_BACKDROP } from './sheetMeasures';
import { releaseSpring, settleSpring } from './springs';
import { useAskToLeave } from './useAskToLeave';

const isOpen = ({ open }: CardLayer) => open;

/** The pages pushed inside a card, one above the other. */
export const CardLayers = ({ store }: { store: CardLayerStore }) =>
  useStore(store).map((layer, index, layers) => (
    <CardLayerView key={layer.key} layer={layer} covered={layers.slice(index + 1).some(isOpen)} />
  ));

/** The card's own content, on which its pages lie. */
export const CardGround = ({ store, children }: PropsWithChildren<{ store: CardLayerStore }>) => (
  <View style={{ flex: 1 }} {...(useStore(store, (layers) => layers.some(isOpen)) ? outOfReach : null)}>
    {children}
  </View>
);

interface CardLayerViewProps {
  layer: CardLayer;
  /** Another page lies above this one. */
  covered?: boolean;
}

export const CardLayerView = ({ layer, covered = false }: CardLayerViewProps) => {
  const { open, onBack, onExited } = layer;
  const { width } = useWindowDimensions();
  const { progress, reduced, arrived } = usePageProgress(open, onExited);
  const page = useRef<View>(null);
  useLayoutEffect(() => (open ? givePageFocus(page.current) : undefined), [open]);
  // A second tap on "done" must not press what the page has lain on.
  useEffect(() => (open ? coverLastPress : undefined), [open]);
  const drag = useSharedValue(0);
  const dragStart = useSharedValue(0);

  useEffect(() => {
    // A page that was dragged off comes back to its place.
    if (open) drag.set(withSpring(0, settleSpring));
  }, [open, drag]);

  const back = useAskToLeave(open, onBack, () => drag.set(withSpring(0, settleSpring)));
  const pan = edgePan()
    .enabled(!layer.backDisabled)
    .onStart(() => {
      'worklet';
      cancelAnimation(drag);
      dragStart.set(drag.get());
    })
    .onUpdate(({ translationX }) => {
      'worklet';
      drag.set(Math.max(0, dragStart.get() + translationX * flipX));
    })
    .onEnd(({ velocityX }) => {
      'worklet';
      const velocity = velocityX * flipX;
      if (goesBackOnRelease(drag.get(), velocity, width)) scheduleOnRN(back);
      else drag.set(withSpring(0, { ...releaseSpring, velocity }));
    });

  const scrimStyle = useAnimatedStyle(() => ({
    opacity: progress.get() * PUSH_BACKDROP * (1 - Math.min(1, drag.get() / width)),
  }));
  const pageStyle = useAnimatedStyle(() => ({
    opacity: reduced ? progress.get() : 1,
    transform: [{ translateX: ((reduced ? 0 : (1 - progress.get()) * width) + drag.get()) * flipX }],
  }));

  return (
    <>
      <Animated.View
        style={[StyleSheet.absoluteFill, { backgroundColor: scrimColor }, scrimStyle]}
        // A second tap on the way back must not take the page below back as well.
        pointerEvents={!open && arrived ? 'auto' : 'none'}
      />
      <Animated.View
        ref={page}
        className="bg-canvas"
        style={[StyleSheet.absoluteFill, pushShadow, pageStyle]}
        {...reachOf(open && !covered, arrived)}
      >
        <GestureDetector gesture={pan} touchAction="pan-y" userSelect="auto" enableContextMenu>
          <View style={{ flex: 1 }}>
            <AboveKeyboard>
              <Inset>{layer.node}</Inset>
            </AboveKeyboard>
          </View>
        </GestureDetector>
      </Animated.View>
    </>
  );
};

const Inset = ({ children }: PropsWithChildren) => {
  const { top, bottom } = useSafeAreaInsets();
  return <View style={{ flex: 1, paddingTop: top, paddingBottom: bottom }}>{children}</View>;
};
