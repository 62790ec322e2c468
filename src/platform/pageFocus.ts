import type { View } from 'react-native';

/** A phone's screen reader finds a new page by itself. */
export const givePageFocus = (_page: View | null): (() => void) | undefined => undefined;

export const keepTabKeyIn = givePageFocus;

export const keepFocusPlace = (): (() => void) | undefined => undefined;

/** For the field that gets the keyboard when its page opens. */
export const firstFocus: object = {};
