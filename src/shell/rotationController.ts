import type { OrientationTarget } from '@/platform/screenOrientation';
import { createQueue } from '@/state';

type Lock = (target: OrientationTarget) => Promise<void>;

/**
 * Turns the screen, one request at a time. A transition turns it and navigates as one: when either fails, both are
 * taken back.
 */
export function createRotationController(
  lock: Lock,
  initialTarget: OrientationTarget,
  afterNavigation: () => Promise<void> = async () => undefined,
) {
  const queue = createQueue();
  let current = initialTarget;
  let applied = false;
  let transitioning = false;

  const apply = async (target: OrientationTarget): Promise<void> => {
    try {
      await lock(target);
      applied = true;
    } catch (error) {
      // What the screen shows is unknown now: the next request for the same target must not be skipped.
      applied = false;
      throw error;
    }
  };

  return {
    /** Follows the route that is shown. */
    async syncRoute(target: OrientationTarget): Promise<void> {
      if (transitioning || (applied && target === current)) return;
      current = target;
      await queue.run(() => apply(target));
    },

    /** Locks the screen anew, after the phone may have let go of it. */
    async reassert(): Promise<void> {
      if (!transitioning) await queue.run(() => apply(current));
    },

    /** Resolves to false when there is nothing to do or another transition runs. */
    async transition(
      target: OrientationTarget,
      navigate: () => void,
      rollback: () => void,
    ): Promise<boolean> {
      if (transitioning || target === current) return false;
      transitioning = true;
      return queue.run(async () => {
        const previous = current;
        let navigated = false;
        try {
          await apply(target);
          current = target;
          navigate();
          navigated = true;
          await afterNavigation();
          return true;
        } catch (error) {
          current = previous;
          await apply(previous).catch(() => undefined); // the first failure is the one to tell
          if (navigated) {
            rollback();
            await afterNavigation();
          }
          throw error;
        } finally {
          transitioning = false;
        }
      });
    },
  };
}
