type BackListener = () => boolean;

/** The latest is asked first. */
let listeners: readonly BackListener[] = [];

// The escape key plays the phone's back key. Dialogs answer to it themselves, so it is looked at before they close.
document.addEventListener(
  'keyup',
  (event) => {
    if (event.key !== 'Escape' || event.isComposing || document.querySelector('dialog, [role=dialog]'))
      return;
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
