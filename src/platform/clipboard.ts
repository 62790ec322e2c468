type Clipboard = Pick<typeof import('expo-clipboard'), 'setStringAsync'>;

let found: Clipboard | null | undefined;

const clipboard = (): Clipboard | null => {
  if (found === undefined) {
    try {
      // Some phones' builds come without it.
      const module: typeof import('expo-clipboard') = require('expo-clipboard');
      found = module;
    } catch {
      found = null;
    }
  }
  return found;
};

/** Whether the phone offers a clipboard. */
export const canCopy = (): boolean => clipboard() !== null;

/** Puts a text on the clipboard; tells whether it is there. */
export const copyText = async (text: string): Promise<boolean> => {
  try {
    return (await clipboard()?.setStringAsync(text)) ?? false;
  } catch {
    return false;
  }
};
