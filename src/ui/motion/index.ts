export { motion, reduceMotionFor } from './motion';
export { usePageProgress } from './usePageProgress';
export { useSystemReducedMotion } from './useSystemReducedMotion';
