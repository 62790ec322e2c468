import { type ComponentType, createContext, type ReactNode, useContext } from 'react';

/** Draws its content with a value that a neighbour knows; null while there is none. */
type With<Value> = ComponentType<{ children: (value: Value | null) => ReactNode }>;

/** What the schedule's screens show and do with features that stand on the schedule themselves. */
export interface ScheduleNeighbours {
  /** The number of phone settings that still keep reminders from ringing. */
  WithMissingReminderSettings: With<number>;
  AskZolviEntry: ComponentType;
}

const Nothing = () => null;

const ScheduleNeighboursContext = createContext<ScheduleNeighbours>({
  WithMissingReminderSettings: ({ children }) => children(null),
  AskZolviEntry: Nothing,
});

/** Filled by the shell; without it the schedule stands alone. */
export const ScheduleNeighboursProvider = ScheduleNeighboursContext;

export const useScheduleNeighbours = (): ScheduleNeighbours => useContext(ScheduleNeighboursContext);
