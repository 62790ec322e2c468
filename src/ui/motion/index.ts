export { motion, reduceMotionFor } from './motion';
export { useSystemReducedMotion } from './useSystemReducedMotion';
