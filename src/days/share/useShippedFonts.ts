import { useEffect, useState } from 'react';
import { loadShareFontAssets } from '@/platform/runtimeFonts';

/** Whether the faces that come with the app can be drawn with; they are read when a picture may need them. */
export function useShippedFonts(): 'loading' | 'ready' | 'failed' {
  const [state, setState] = useState<'loading' | 'ready' | 'failed'>('loading');
  useEffect(() => {
    let current = true;
    const tell = (next: 'ready' | 'failed') => () => {
      if (current) setState(next);
    };
    loadShareFontAssets().then(tell('ready'), tell('failed'));
    return () => {
      current = false;
    };
  }, []);
  return state;
}
