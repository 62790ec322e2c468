import type { SharedValue } from 'react-native-reanimated';
import type { AgentFrame } from '../mipoMotion';

/** What every prop is drawn with. */
export interface PropLook {
  frame: SharedValue<AgentFrame>;
  /** Pixels a unit of the grid. */
  unit: number;
  ink: string;
}

export interface MaskingPropLook extends PropLook {
  /** Hides what lies behind the prop. */
  background: string;
}
