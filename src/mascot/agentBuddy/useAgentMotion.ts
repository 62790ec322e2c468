import { useEffect, useEffectEvent, useState } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { feedback } from '@/platform/feedback';
import { useSystemReducedMotion } from '@/ui';
import { type AgentFrame, toMipoActivity } from '../mipoMotion';
import { createAgentMotion, type Handoff } from './agentMotion';

export interface AgentMotionProps {
  /** Whether the assistant is at work. */
  thinking?: boolean;
  /** What the figure acts out meanwhile: one of `MIPO_ACTIVITIES`. */
  activity?: string;
  /** The reply that is complete: the figure hops once for each. */
  completedId?: string;
  handoff?: Handoff;
  /** At the top of a hop. */
  onTop: (completedId: string) => void;
}

interface ShownMotion {
  frame: SharedValue<AgentFrame>;
  /** Whether a prop can be seen: at work, and while it leaves in the hop after that. */
  hasProps: boolean;
}

/** Lets a figure work while the assistant does, and hop when a reply is there. */
export const useAgentMotion = (props: AgentMotionProps): ShownMotion => {
  const { thinking = false, activity, completedId, handoff, onTop } = props;
  const reduced = useSystemReducedMotion();
  const work = thinking ? toMipoActivity(activity) : undefined;

  /** The last reply that was answered to, and the one that the figure hopped for until now. */
  const [seen, setSeen] = useState(completedId);
  const [hopped, setHopped] = useState(thinking ? undefined : completedId);
  const isNew = completedId !== undefined && completedId !== seen;
  // A reply that comes while the figure works is never hopped for.
  const hop = thinking ? undefined : isNew ? completedId : hopped;
  if (isNew) setSeen(completedId);
  if (hop !== hopped) setHopped(hop);
  const isMoving = thinking || hop !== undefined;

  const [motion] = useState(() =>
    createAgentMotion({ activity: work, hops: hop !== undefined, reduced, handoff }),
  );
  const [hasProps, setHasProps] = useState(thinking || motion.isHeir);
  if (hasProps !== thinking && (thinking || !isMoving)) setHasProps(thinking);

  useEffect(() => (isMoving ? motion.rest : undefined), [motion, isMoving]);
  useEffect(() => {
    if (work !== undefined) motion.work(work, reduced);
  }, [motion, work, reduced]);

  const reachTop = useEffectEvent((id: string) => onTop(id));
  const startHop = useEffectEvent((id: string, isCurrent: () => boolean): void => {
    feedback.hopStart();
    motion.hop(reduced, {
      atTop() {
        if (!isCurrent()) return;
        feedback.hopPeak();
        reachTop(id);
      },
      atEnd() {
        if (isCurrent()) setHopped(undefined);
      },
    });
  });
  useEffect(() => {
    if (hop === undefined) return;
    let current = true;
    startHop(hop, () => current);
    return () => {
      current = false;
    };
  }, [hop]);

  return { frame: motion.frame, hasProps };
};
