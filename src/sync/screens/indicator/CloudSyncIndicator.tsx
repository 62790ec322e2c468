import { useEffect, useRef, useState } from 'react';
import { useWindowDimensions, type View } from 'react-native';
import Animated, {
  Easing,
  FadeIn,
  FadeOut,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { useStore } from '@/state';
import { iconSizes } from '@/theme';
import { Icon, motion, PressableOpacity, reduceMotionFor, SheetPresence, useSystemReducedMotion } from '@/ui';
import { useCloudSync } from '../../provider/useCloudSync';
import { AccountDataChoiceSheet } from '../choice/AccountDataChoiceSheet';
import { createIndicatorTiming } from './indicatorTiming';
import { anchorBelow, type PopoverAnchor, StatusPopover } from './StatusPopover';
import { syncDetail, syncIcon, syncLabel } from './statusTexts';

const SIZE = 44;
const TURN_MS = 1600;

/** The status's icon, which turns while a sync is under way. */
const StatusIcon = ({ turning, name }: { turning: boolean; name: ReturnType<typeof syncIcon> }) => {
  const { colors } = usePreferences();
  const turn = useSharedValue(0);
  useEffect(() => {
    const timing = { duration: TURN_MS, easing: Easing.linear, reduceMotion: reduceMotionFor(false) };
    turn.set(turning ? withRepeat(withTiming(1, timing), -1, false, undefined, reduceMotionFor(false)) : 0);
  }, [turning, turn]);
  const style = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.get() * 360}deg` }] }));
  return (
    <Animated.View style={style}>
      <Icon name={name} size={iconSizes.sm} color={colors.muted} />
    </Animated.View>
  );
};

/** How far the cloud is in step, where the user has to know: nothing is shown while all is well. */
export const CloudSyncIndicator = () => {
  const { status, needsAttention, error, pending, choice } = useCloudSync();
  const { width } = useWindowDimensions();
  const reduced = useSystemReducedMotion();
  const [timing] = useState(createIndicatorTiming);
  const shown = useStore(timing);
  const button = useRef<View>(null);
  const [anchor, setAnchor] = useState<PopoverAnchor | null>(null);
  const [choosing, setChoosing] = useState(false);

  useEffect(() => timing.follow(status), [timing, status]);
  useEffect(() => timing.stop, [timing]);

  const label = syncLabel(status, needsAttention);
  const detail = syncDetail({ status, error, pending });
  const open = (): void => {
    if (choice) setChoosing(true);
    else
      button.current?.measureInWindow((x, y, w, h) =>
        setAnchor(anchorBelow({ x, y, width: w, height: h }, width)),
      );
  };
  return (
    <>
      {shown && (
        <Animated.View
          ref={button}
          entering={reduced ? undefined : FadeIn.duration(motion.appear).reduceMotion(reduceMotionFor(false))}
          exiting={
            reduced ? undefined : FadeOut.duration(motion.exit.duration).reduceMotion(reduceMotionFor(false))
          }
        >
          <PressableOpacity
            role="button"
            aria-label={t('sync.indicator.a11y', { label, detail })}
            accessibilityHint={t('sync.indicator.a11yHint')}
            onPress={open}
            style={{ width: SIZE, height: SIZE, alignItems: 'center', justifyContent: 'center' }}
          >
            <StatusIcon name={syncIcon(status)} turning={status === 'syncing' && !reduced} />
          </PressableOpacity>
        </Animated.View>
      )}
      {anchor && (
        <StatusPopover anchor={anchor} label={label} detail={detail} onClose={() => setAnchor(null)} />
      )}
      <SheetPresence value={choosing}>
        {() => <AccountDataChoiceSheet onClose={() => setChoosing(false)} />}
      </SheetPresence>
    </>
  );
};
