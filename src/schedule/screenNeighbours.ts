import { type ComponentType, createContext, useContext } from 'react';
import type { DateKey, MatterDay } from '@/core';
import { lightPalette } from '@/theme';

export interface DayBackgroundProps {
  day: MatterDay;
  width: number;
  height: number;
}

export interface DayArtworkProps extends DayBackgroundProps {
  today: DateKey;
  dark: boolean;
}

/** What the schedule's own screens draw with features that stand on the schedule themselves. */
export interface ScreenNeighbours {
  /** A count day's photo or decoration, behind other content. */
  DayBackground: ComponentType<DayBackgroundProps>;
  DayArtwork: ComponentType<DayArtworkProps>;
  dayColors(day: MatterDay): { background: string; text: string };
  /** Opens a count day's own page above the schedule; without it the days tab opens at the day. */
  openDayPage: ((dayId: string) => void) | null;
  AgentBuddy: ComponentType<{ size?: number }>;
}

const Nothing = () => null;

const ScreenNeighboursContext = createContext<ScreenNeighbours>({
  DayBackground: Nothing,
  DayArtwork: Nothing,
  dayColors: () => ({ background: lightPalette.accentSoft, text: lightPalette.ink }),
  openDayPage: null,
  AgentBuddy: Nothing,
});

/** Filled by the shell; without it count days are plain, and nothing is offered that needs a neighbour. */
export const ScreenNeighboursProvider = ScreenNeighboursContext;

export const useScreenNeighbours = (): ScreenNeighbours => useContext(ScreenNeighboursContext);
