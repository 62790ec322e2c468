import { useEffect, useEffectEvent, useState } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { useSystemReducedMotion } from '@/ui';
import type { AgentFrame, Direction } from '../mipoMotion';
import { firstGuideFrame } from './firstGuideFrame';
import { createGuideLoop } from './guideLoop';

export interface GuideProps {
  /** "wink" once what it points at is done. */
  pose?: 'look' | 'wink';
  /** Where it looks; without it, it stands still. */
  toward?: Direction;
  /** A movement that it is shown, and how far it follows that now. */
  demo?: Direction;
  follow?: SharedValue<number>;
  /** Seconds for which it has something to follow. */
  busyFor?: number;
}

const nowhere: Direction = { x: 0, y: 0 };

export const useGuideFrame = (props: GuideProps): SharedValue<AgentFrame> => {
  const { pose = 'look', toward, demo = nowhere, follow, busyFor = 0 } = props;
  const done = pose === 'wink';
  const animated = !useSystemReducedMotion() && toward !== undefined;
  const aim = { toward, demo, done };
  const [loop] = useState(() =>
    createGuideLoop(
      firstGuideFrame(aim, animated),
      { toward: toward ?? nowhere, demo, busyFor, done },
      follow,
    ),
  );

  const { x, y } = toward ?? nowhere;
  const { x: demoX, y: demoY } = demo;
  useEffect(() => {
    loop.aim({ toward: { x, y }, demo: { x: demoX, y: demoY }, busyFor, done });
  }, [loop, x, y, demoX, demoY, busyFor, done]);

  const stand = useEffectEvent((isDone: boolean) =>
    loop.stand(firstGuideFrame({ ...aim, done: isDone }, false)),
  );
  useEffect(() => {
    if (!animated) {
      stand(done);
      return;
    }
    loop.start();
    return loop.stop;
  }, [loop, animated, done]);
  return loop.frame;
};
