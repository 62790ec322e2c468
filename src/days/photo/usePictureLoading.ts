import { useState } from 'react';

type LoadingState = 'loading' | 'ready' | 'failed';

/** Whether a picture can be seen; another picture or another try begins anew. */
export function usePictureLoading(picture: string | null) {
  const [retry, setRetry] = useState(0);
  const key = `${picture}:${retry}`;
  const [known, setKnown] = useState<{ key: string; state: LoadingState }>({ key, state: 'loading' });
  const state = known.key === key ? known.state : 'loading';
  // A picture may tell the same again whenever it is drawn.
  const tell = (next: LoadingState) =>
    setKnown((old) => (old.key === key && old.state === next ? old : { key, state: next }));
  return {
    /** Names the drawing, so that another try draws it anew. */
    key,
    isReady: state === 'ready',
    hasFailed: state === 'failed',
    onReady: () => tell('ready'),
    onError: () => tell('failed'),
    tryAgain: () => setRetry((count) => count + 1),
  };
}

export type PictureLoading = ReturnType<typeof usePictureLoading>;
