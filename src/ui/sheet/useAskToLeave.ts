import { useEffect, useEffectEvent, useState } from 'react';

/**
 * Asks the owner of a dragged page to close it. The page is put back once the owner's answer is drawn and
 * it is still open: the question and the answer are drawn together, however long that takes.
 */
export const useAskToLeave = (open: boolean, ask: () => void, putBack: () => void): (() => void) => {
  const [questions, setQuestions] = useState(0);
  const stay = useEffectEvent(() => {
    if (open) putBack();
  });
  useEffect(() => {
    if (questions === 0) return;
    const frame = requestAnimationFrame(() => stay());
    return () => cancelAnimationFrame(frame);
  }, [questions]);
  // Called when an animation has ended: the owner may have closed the page or locked it since that began.
  return useEffectEvent(() => {
    if (!open) return;
    ask();
    setQuestions((count) => count + 1);
  });
};
