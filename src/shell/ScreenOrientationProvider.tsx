import { usePathname, useRouter } from 'expo-router';
import {
  createContext,
  type PropsWithChildren,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { useWindowDimensions, View } from 'react-native';
import { t } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { onForeground } from '@/platform/foreground';
import { canTurnScreen, lockScreenOrientation, type OrientationTarget } from '@/platform/screenOrientation';
import { createRotationController } from './rotationController';
import { contentFrame, type FrozenFrame, routeTarget, WEEK_PATH } from './screenTurn';

const SYNC_TRIES = 2;

/** Ends once a change of the layout has been painted. */
const afterLayoutPaint = (): Promise<void> =>
  new Promise((resolve) => requestAnimationFrame(() => requestAnimationFrame(() => resolve())));

export interface ScreenOrientation {
  /** Turns to landscape and opens the full-screen week. */
  enter(): void;
  /** Whether the screen turns when the app asks. */
  canTurn: boolean;
  /** Turns to portrait and leaves it. */
  exit(): void;
  switching: boolean;
}

const OrientationContext = createContext<ScreenOrientation | null>(null);

export const ScreenOrientationProvider = ({ children }: PropsWithChildren) => {
  const router = useRouter();
  const target = routeTarget(usePathname());
  const window = useWindowDimensions();
  const [controller] = useState(() =>
    createRotationController(lockScreenOrientation, target, afterLayoutPaint),
  );
  const [frozen, setFrozen] = useState<FrozenFrame | null>(null);
  const busy = useRef(false);
  const canTurn = canTurnScreen(window);

  useEffect(() => {
    let followed = true;
    const follow = async () => {
      for (let tries = 0; followed && tries < SYNC_TRIES; tries++) {
        const turned = await controller.syncRoute(target).then(
          () => true,
          () => false,
        );
        if (turned) return;
        await afterLayoutPaint();
      }
    };
    const frame = requestAnimationFrame(() => void follow());
    return () => {
      followed = false;
      cancelAnimationFrame(frame);
    };
  }, [controller, target]);

  // A phone that can't be turned stays as it is until the next try.
  useEffect(() => onForeground(() => void controller.reassert().catch(() => undefined)), [controller]);

  const value = useMemo<ScreenOrientation>(() => {
    const leave = () => (router.canGoBack() ? router.back() : router.replace('/schedule'));
    const turn = (to: OrientationTarget, navigate: () => void, rollback: () => void) => {
      if (busy.current) return;
      // A page that was opened by its address must be left all the same.
      if (!canTurn) return navigate();
      busy.current = true;
      setFrozen({ width: window.width, height: window.height, target: to });
      requestAnimationFrame(() => {
        controller
          .transition(to, navigate, rollback)
          .catch(() => showAlert(t('data.orientation.failedTitle'), t('data.orientation.failedBody')))
          .finally(() => {
            busy.current = false;
            setFrozen(null);
          });
      });
    };
    return {
      enter: () => turn('fullscreen', () => router.push(WEEK_PATH), leave),
      exit: () => turn('portrait', leave, () => router.replace(WEEK_PATH)),
      switching: frozen !== null,
      canTurn,
    };
  }, [controller, router, window.width, window.height, canTurn, frozen]);

  return (
    <OrientationContext value={value}>
      <View style={{ flex: 1, overflow: 'hidden' }}>
        <View pointerEvents={frozen ? 'none' : 'auto'} style={contentFrame(frozen, target, window)}>
          {children}
        </View>
      </View>
    </OrientationContext>
  );
};

export const useScreenOrientation = (): ScreenOrientation => {
  const value = useContext(OrientationContext);
  if (!value) throw new Error('ScreenOrientationProvider missing');
  return value;
};
