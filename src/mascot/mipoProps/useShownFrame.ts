import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { type ActivityIndex, type AgentFrame, settledFrame } from '../mipoMotion';

/** The frames of an activity's prop. While it is hidden they are all the same one, so that nothing of it is computed. */
export const useShownFrame = (
  frame: SharedValue<AgentFrame>,
  activity: ActivityIndex,
): SharedValue<AgentFrame> =>
  useDerivedValue(() => {
    const now = frame.get();
    return now.pres[activity] > 0 ? now : settledFrame;
  });
