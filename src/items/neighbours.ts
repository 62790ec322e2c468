import { type ComponentType, createContext, type ReactNode, useContext } from 'react';
import type { CustomerSummary } from '@/data/schemas';

export interface LinkedCustomerRowProps {
  customerId: string;
  onOpen: (customerId: string) => void;
}

/** Draws its content with a value that a neighbour knows; null while there is none. */
type With<Value> = ComponentType<{ children: (value: Value | null) => ReactNode }>;

/** What the schedule's screens show and do with features that stand on the schedule themselves. */
export interface ScheduleNeighbours {
  WithCustomers: With<readonly CustomerSummary[]>;
  LinkedCustomerRow: ComponentType<LinkedCustomerRowProps>;
  stageLabel(stage: CustomerSummary['stage']): string;
  openCustomer(customerId: string): void;
  openNewCustomer(): void;
  /** Tells the service that the customer was contacted; nothing waits for it. */
  markContacted(customerId: string, at: string): void;

  /** The number of phone settings that still keep reminders from ringing. */
  WithMissingReminderSettings: With<number>;
  AskZolviEntry: ComponentType;
}

const Nothing = () => null;

const ScheduleNeighboursContext = createContext<ScheduleNeighbours>({
  WithCustomers: ({ children }) => children(null),
  LinkedCustomerRow: Nothing,
  stageLabel: (stage) => stage,
  openCustomer: () => undefined,
  openNewCustomer: () => undefined,
  markContacted: () => undefined,
  WithMissingReminderSettings: ({ children }) => children(null),
  AskZolviEntry: Nothing,
});

/** Filled by the shell; without it the schedule stands alone. */
export const ScheduleNeighboursProvider = ScheduleNeighboursContext;

export const useScheduleNeighbours = (): ScheduleNeighbours => useContext(ScheduleNeighboursContext);
