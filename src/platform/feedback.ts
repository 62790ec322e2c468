type Haptics = typeof import('expo-haptics');
type Play = (haptics: Haptics) => Promise<void>;

const THROTTLE_MS = 50;

let enabled = true;
const lastFired = new Map<string, number>();
let lookup: Promise<Haptics | null> | undefined;

/** Switches all haptic feedback on or off. */
export const setHapticsEnabled = (value: boolean): void => {
  enabled = value;
};

/** Whether a slot may fire again; when it may, the given time counts as its last firing. */
export function shouldFire(slot: string, now: number): boolean {
  const last = lastFired.get(slot);
  if (last !== undefined && now - last < THROTTLE_MS) return false;
  lastFired.set(slot, now);
  return true;
}

const kind =
  (slot: string, play: Play): (() => void) =>
  () => {
    if (!enabled || !shouldFire(slot, Date.now())) return;
    // A phone without vibration does without; the lookup is made once.
    lookup ??= import('expo-haptics').catch(() => null);
    lookup.then((haptics) => haptics && play(haptics)).catch(() => undefined);
  };

const selection: Play = (haptics) => haptics.selectionAsync();

const impact =
  (style: 'Light' | 'Medium' | 'Heavy' | 'Soft' | 'Rigid'): Play =>
  (haptics) =>
    haptics.impactAsync(haptics.ImpactFeedbackStyle[style]);

const notification =
  (type: 'Success' | 'Warning' | 'Error'): Play =>
  (haptics) =>
    haptics.notificationAsync(haptics.NotificationFeedbackType[type]);

/** Short vibrations at the milestones of gestures and actions; cheap to call at every frame. */
export const feedback = {
  tick: kind('tick', selection),
  choose: kind('choose', impact('Light')),
  settle: kind('settle', impact('Soft')),
  edge: kind('edge', impact('Rigid')),
  warning: kind('warning', notification('Warning')),
  longPress: kind('longPress', impact('Medium')),
  threshold: kind('tick', selection),
  selection: kind('tick', selection),
  success: kind('success', notification('Success')),
  error: kind('error', notification('Error')),
  hopStart: kind('hopStart', impact('Medium')),
  hopPeak: kind('hopPeak', impact('Heavy')),
};
