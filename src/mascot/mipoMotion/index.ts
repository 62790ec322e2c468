export * from './activities';
export * from './agentFrame';
export * from './agentState';
export * from './easing';
export * from './guideMotion';
export * from './hop';
export * from './stepAgent';
export * from './workingFrame';
