import type { KeyboardEvent } from 'react';

/** Lets the space key press a radio or checkbox: in the browser only buttons answer to it. */
export const pressOnSpace = (press: () => void): object => ({
  onKeyDown: (event: KeyboardEvent) => {
    if (event.key !== ' ' || event.target !== event.currentTarget) return;
    event.preventDefault();
    event.stopPropagation();
    if (!event.repeat) press();
  },
});
