import { useEffect } from 'react';
import { playSound } from '@/platform/sound';
import ready from '../../../assets/brand/ai-ready.wav';

/** Tells once that a reply is there. */
export const ReadySound = () => {
  useEffect(() => playSound(ready), []);
  return null;
};
