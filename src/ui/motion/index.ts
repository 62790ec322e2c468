export { motion, reduceMotionFor } from './motion';
export { useArrival } from './useArrival';
export { usePageProgress } from './usePageProgress';
export { useSystemReducedMotion } from './useSystemReducedMotion';
