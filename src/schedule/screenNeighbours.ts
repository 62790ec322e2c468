import { type ComponentType, createContext, useContext } from 'react';

/** What the schedule's own screens draw with features that stand on the schedule themselves. */
export interface ScreenNeighbours {
  AgentBuddy: ComponentType<{ size?: number }>;
}

const Nothing = () => null;

const ScreenNeighboursContext = createContext<ScreenNeighbours>({ AgentBuddy: Nothing });

/** Filled by the shell; without it nothing is offered that needs a neighbour. */
export const ScreenNeighboursProvider = ScreenNeighboursContext;

export const useScreenNeighbours = (): ScreenNeighbours => useContext(ScreenNeighboursContext);
