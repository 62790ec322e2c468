import type { KeyboardEvent } from 'react';

const STEPS: Partial<Record<string, number>> = { ArrowDown: 1, ArrowRight: 1, ArrowUp: -1, ArrowLeft: -1 };

/** The radio that many places further in its group, which is round. */
function neighbour(radio: HTMLElement, step: number): HTMLElement | undefined {
  const radios = [
    ...(radio.closest('[role=radiogroup]')?.querySelectorAll<HTMLElement>('[role=radio]') ?? []),
  ];
  return radios.at((radios.indexOf(radio) + step) % radios.length);
}

/**
 * Lets the space key press a radio or checkbox: in the browser only buttons answer to it. Arrow keys go to the next
 * radio without choosing it, since some choices act at once.
 */
export const pressOnSpace = (press: () => void): object => ({
  onKeyDown: (event: KeyboardEvent<HTMLElement>) => {
    if (event.target !== event.currentTarget) return;
    const step = STEPS[event.key];
    const next = step && neighbour(event.currentTarget, step);
    if (event.key !== ' ' && !next) return;
    event.preventDefault();
    event.stopPropagation();
    if (next) next.focus();
    else if (!event.repeat) press();
  },
});
