import { type ReactNode, useEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { useAnimatedReaction, useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { t } from '@/i18n';
import { useCalendarNavigation, write } from '@/items';
import { keepTabKeyIn } from '@/platform/pageFocus';
import { usePreferences } from '@/preferences';
import { useStore } from '@/state';
import { scrimColor } from '@/theme';
import {
  flipX,
  motion,
  outOfReach,
  PanelOutlet,
  type PanelStore,
  PressableOpacity,
  reachOf,
  topLayer,
  usePageProgress,
} from '@/ui';
import { scrimOpacity } from './panelDrag';
import { useDragToClose } from './useDragToClose';
import { PANEL_WIDTH } from './wideWindow';

const RADIUS = 28;
/** How much further than its width the panel leaves, so that its shadow leaves too. */
const BEYOND = 24;

const styles = StyleSheet.create({
  docked: { width: PANEL_WIDTH, borderStartWidth: StyleSheet.hairlineWidth },
  floating: {
    position: 'absolute',
    top: 0,
    end: 0,
    bottom: 0,
    width: PANEL_WIDTH,
    overflow: 'hidden',
    borderTopStartRadius: RADIUS,
    borderBottomStartRadius: RADIUS,
    boxShadow: `${-4 * flipX}px 0px 24px rgba(0, 0, 0, 0.16)`,
  },
  handle: {
    position: 'absolute',
    top: '50%',
    start: 6,
    width: 4,
    height: 40,
    marginTop: -20,
    borderRadius: 2,
  },
});

/** The pages stay drawn until the panel has slid away and the last of them has told that it has left. */
function useContentKept(shown: boolean, store: PanelStore): boolean {
  const [kept, setKept] = useState(shown);
  if (shown && !kept) setKept(true);
  useEffect(() => {
    if (shown) return;
    const timer = setTimeout(() => setKept(false), motion.exit.duration);
    return () => clearTimeout(timer);
  }, [shown]);
  const isLeaving = useStore(store, (pages) => pages.length > 0);
  return kept || isLeaving;
}

interface SidePanelProps {
  /** The panel stands beside the content for good. */
  docked: boolean;
  /** It has an open page. */
  open: boolean;
  store: PanelStore;
  /** Shown while no page is open. */
  root: ReactNode;
  onDismiss: () => void;
}

/** The panel at the end edge in which the schedule's sheets open: beside the content, or over it. */
export const SidePanel = ({ docked, open, store, root, onDismiss }: SidePanelProps) => {
  const { colors } = usePreferences();
  const { top, bottom } = useSafeAreaInsets();
  const { panelScrim, closePanel, setPanelOpen } = useCalendarNavigation();
  const shown = docked || open;
  const pageTitle = useStore(store, (pages) => topLayer(pages)?.title);
  const modal = open && !docked;
  const keepsContent = useContentKept(shown, store);

  const { progress, reduced, arrived } = usePageProgress(shown, undefined, true);
  const drag = useSharedValue(0);
  useEffect(() => {
    if (shown) drag.set(0);
  }, [shown, drag]);

  useAnimatedReaction(
    () => (docked ? 0 : progress.get()),
    (opacity) => panelScrim.set(opacity),
    [docked],
  );
  useEffect(() => () => panelScrim.set(0), [panelScrim]);

  useEffect(() => {
    if (!modal) return;
    write(closePanel, onDismiss);
    setPanelOpen(true);
    return () => {
      if (closePanel.current === onDismiss) write(closePanel, null);
      setPanelOpen(false);
    };
  }, [modal, onDismiss, closePanel, setPanelOpen]);

  const pages = useRef<View>(null);
  useEffect(() => (modal ? keepTabKeyIn(pages.current) : undefined), [modal]);

  const place = useAnimatedStyle(() => {
    const isStill = docked || reduced;
    const away = isStill ? 0 : (1 - progress.get()) * (PANEL_WIDTH + BEYOND) + drag.get();
    return { opacity: reduced && !docked ? progress.get() : 1, transform: [{ translateX: away * flipX }] };
  });
  const shade = useAnimatedStyle(() => ({ opacity: scrimOpacity(progress.get(), drag.get()) }));
  const gesture = useDragToClose(drag, modal, onDismiss);

  const ground: ViewStyle = { backgroundColor: colors.canvas, borderColor: colors.line };
  return (
    <>
      {!docked && (
        <Animated.View
          {...reachOf(modal, arrived)}
          style={[StyleSheet.absoluteFill, { backgroundColor: scrimColor }, shade]}
        >
          <PressableOpacity
            role="button"
            aria-label={t('common.close')}
            onPress={onDismiss}
            style={StyleSheet.absoluteFill}
          />
        </Animated.View>
      )}
      <GestureDetector gesture={gesture} touchAction="pan-y" userSelect="auto" enableContextMenu>
        <Animated.View
          {...(modal && { role: 'dialog', 'aria-modal': true, 'aria-label': pageTitle })}
          {...(shown ? null : outOfReach)}
          style={[docked ? styles.docked : styles.floating, ground, place]}
        >
          <View ref={pages} style={{ flex: 1, paddingTop: top, paddingBottom: bottom }}>
            {keepsContent && <PanelOutlet store={store} root={root} />}
          </View>
          {!docked && <View pointerEvents="none" style={[styles.handle, { backgroundColor: colors.line }]} />}
        </Animated.View>
      </GestureDetector>
    </>
  );
};
