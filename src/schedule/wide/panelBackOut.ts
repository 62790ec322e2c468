import { type PanelStore, topLayer } from '@/ui';

const ANSWER_MS = 1000;

/**
 * Closes the panel's open pages one after another, each as its own close button does, before something else
 * happens. A page that asks first may take its time; one that stays open drops what was to happen.
 */
export const createPanelBackOut = (store: PanelStore) => {
  let cancel: (() => void) | null = null;

  const backOut = (action: () => void): void => {
    const top = topLayer(store.get());
    if (!top) {
      action();
      return;
    }
    let hasAsked = false;
    const end = (): void => {
      unsubscribe();
      clearTimeout(timer);
      cancel = null;
    };
    const unsubscribe = store.subscribe(() => {
      const page = store.get().find(({ id }) => id === top.id);
      if (!page?.open) {
        end();
        // The page tells in the middle of a commit, when the screen still takes it for open.
        const next = setTimeout(() => backOut(action));
        cancel = () => clearTimeout(next);
      } else if (page.asking) hasAsked = true;
      else if (hasAsked) end();
    });
    const timer = setTimeout(() => {
      if (!hasAsked) end();
    }, ANSWER_MS);
    cancel = end;
    top.onBack();
  };

  return {
    /** Only the latest action waits. */
    run(action: () => void): void {
      cancel?.();
      backOut(action);
    },
    cancel: (): void => cancel?.(),
  };
};
