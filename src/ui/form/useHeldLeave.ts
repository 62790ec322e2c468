import { useNavigation, usePreventRemove } from 'expo-router/react-navigation';
import { useEffect, useState } from 'react';
import { holdBrowserBack } from '@/platform/browserBack';

interface HeldLeave {
  /** Somebody tried to leave, and is to say whether to. */
  asked: boolean;
  stay: () => void;
  /** Leaves in the way that was tried. */
  leave: () => void;
}

/** Holds every way out of a page while `held`. While it is `locked` too, nobody is asked. */
export function useHeldLeave(held: boolean, locked = false): HeldLeave {
  const navigation = useNavigation();
  const [tried, setTried] = useState<{ leave: () => void } | null>(null);
  // The router remembers that it has asked this page about the action.
  usePreventRemove(held, ({ data }) => {
    if (!locked) setTried({ leave: () => navigation.dispatch(data.action) });
  });
  useEffect(() => {
    if (!held) return;
    return holdBrowserBack(
      () => navigation.isFocused(),
      (leave) => {
        if (!locked) setTried({ leave });
      },
    );
  }, [held, locked, navigation]);
  // Saved while the question was open: it must not come back with the next change.
  if (tried && !held) setTried(null);

  const stay = () => setTried(null);
  const leave = () => {
    stay();
    tried?.leave();
  };
  return { asked: tried !== null, stay, leave };
}
