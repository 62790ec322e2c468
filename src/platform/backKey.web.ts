type BackListener = () => boolean;

/** The latest is asked first. */
let listeners: readonly BackListener[] = [];

/** Whether the latest key went to an input method. */
let composes = false;

document.addEventListener(
  'keydown',
  (event) => {
    composes = event.isComposing;
  },
  { capture: true },
);

// The escape key plays the phone's back key. Dialogs answer to it themselves, so it is looked at before they close.
document.addEventListener(
  'keyup',
  (event) => {
    if (event.key !== 'Escape') return;
    if (composes) {
      // It ended an input method's suggestions, which are gone by now.
      event.stopPropagation();
      return;
    }
    if (document.querySelector('dialog, [role=dialog]')) return;
    // A dialog that this opens must not take the same press as its own.
    if (listeners.some((listener) => listener())) event.stopPropagation();
  },
  { capture: true },
);

export const onBackKey = (listener: BackListener): (() => void) => {
  const own: BackListener = () => listener();
  listeners = [own, ...listeners];
  return () => {
    listeners = listeners.filter((other) => other !== own);
  };
};
