export { AskZolviEntry, askZolviTop } from './AskZolviEntry';
export { AgentBuddy, type AgentBuddyProps } from './agentBuddy/AgentBuddy';
export type { Handoff } from './agentBuddy/agentMotion';
export { useBreathingStyle } from './agentBuddy/useBreathingStyle';
export { DayBuddy, type DayBuddyProps } from './dayBuddy/DayBuddy';
export { type AgentState, MIPO_ACTIVITIES } from './mipoMotion';
