import { motion, reduceMotionFor } from '../motion';

// What the finger moves is never reduced.
const reduceMotion = reduceMotionFor(false);

/** Brings a surface back to rest that could not leave. */
export const settleSpring = { ...motion.settle, reduceMotion };

/** Takes a surface over from the finger; it continues with the finger's speed. */
export const releaseSpring = { ...motion.release, reduceMotion };
