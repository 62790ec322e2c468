export { AskZolviEntry, askZolviRoom, askZolviTop } from './AskZolviEntry';
export { AgentBuddy } from './agentBuddy/AgentBuddy';
export { useBreathingStyle } from './agentBuddy/useBreathingStyle';
export { DayBuddy } from './dayBuddy/DayBuddy';
export { type AgentState, MIPO_ACTIVITIES } from './mipoMotion';
