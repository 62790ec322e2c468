/*
 * Draws the outlined figure and its props from one shared frame, which `useAgentMotion` moves
 * according to the work or reply it is told of. The props are mounted only while `hasProps` holds,
 * which lasts through the hop that ends the work. The top of a hop comes back through `onTop` and
 * mounts the sound.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { keepLTR } from '@/ui';
import { Body, CARD, Canvas, GRID, OUTLINE_STROKE, Path, Tilt } from '../mipoParts';
import { CalendarFace, DayStrip, Paper, Pencil, ThoughtBubble } from '../mipoProps';
import { OutlineFace } from './OutlineFace';
import { ReadySound } from './ReadySound';
import { type AgentMotionProps, useAgentMotion } from './useAgentMotion';

interface AgentBuddyProps extends Omit<AgentMotionProps, 'onTop'> {
  size?: number;
  /** Whether a hop is heard. */
  sound?: boolean;
  /** The colour behind the figure, with which its props cover what they stand before. */
  background?: string;
}

/** Mipo, who stands for the assistant: at rest unless it is told of work or of a reply. */
export const AgentBuddy = ({ size = 26, sound = true, background, ...motion }: AgentBuddyProps) => {
  const { colors } = usePreferences();
  // The last reply whose hop reached its top with sound on. The sound is mounted only while this
  // equals `completedId`, so another reply unmounts it, and the key gives the next one a fresh
  // mount that plays again.
  const [heard, setHeard] = useState<string>();
  const { frame, hasProps } = useAgentMotion({ ...motion, onTop: (id) => sound && setHeard(id) });
  const unit = size / GRID;
  const drawn = { frame, unit, ink: colors.ink };
  // For the props that stand before something: they need an opaque colour, the canvas unless the
  // caller's surface differs.
  const masking = { ...drawn, background: background ?? colors.canvas };
  return (
    <View aria-hidden style={[keepLTR, { width: size, height: size, pointerEvents: 'none' }]}>
      {sound && heard !== undefined && heard === motion.completedId && <ReadySound key={heard} />}
      <Body frame={frame} size={size}>
        {hasProps && <ThoughtBubble {...masking} />}
        <Tilt size={size}>
          <Canvas unit={unit}>
            <Path d={CARD} stroke={colors.ink} strokeWidth={OUTLINE_STROKE} strokeLinejoin="round" />
          </Canvas>
          <OutlineFace {...drawn} />
          {hasProps && (
            <>
              <Paper {...masking} />
              <CalendarFace {...masking} />
              <Pencil {...masking} />
            </>
          )}
        </Tilt>
      </Body>
      {hasProps && <DayStrip {...drawn} />}
    </View>
  );
};
