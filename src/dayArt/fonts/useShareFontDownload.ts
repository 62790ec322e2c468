import { useEffect, useState } from 'react';
import { shareFontDownloads } from '@/data/records/shareFontDownloads';
import { ensureShareFont } from './shareFontStore';
import { type ShareFontId, shareFontsToDownload } from './shareFonts';

export type ShareFontState = 'loading' | 'ready' | 'failed';

/** Sees to the faces that a style needs for some texts; a higher `retry` tries again. */
export function useShareFontDownload(id: ShareFontId, texts: readonly string[], retry = 0): ShareFontState {
  const needed = shareFontsToDownload(id, texts)
    .map(({ family }) => family)
    .join();
  const key = `${needed}:${retry}`;
  const [known, setKnown] = useState<{ key: string; state: ShareFontState }>({ key: '', state: 'ready' });

  useEffect(() => {
    if (!needed) return;
    let current = true;
    const families = new Set(needed.split(','));
    const tell = (state: ShareFontState) => () => {
      if (current) setKnown({ key, state });
    };
    const fonts = shareFontDownloads.filter(({ family }) => families.has(family));
    Promise.all(fonts.map(ensureShareFont)).then(tell('ready'), tell('failed'));
    return () => {
      current = false;
    };
  }, [needed, key]);

  if (!needed) return 'ready';
  return known.key === key ? known.state : 'loading';
}
