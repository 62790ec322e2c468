import { useEffect, useRef } from 'react';

/** How often the months turn while an arrow is held. */
const EVERY = 80;
/** So many turns go on by a month, and all after them by a year. */
const MONTH_TURNS = 8;

/** How many months a turn of a held arrow goes on: a year of birth is seconds away. */
const heldMonths = (turn: number): number => (turn < MONTH_TURNS ? 1 : 12);

/** What lets an arrow go on turning for as long as it is held. */
export function useHeldTurn(turn: (months: number) => void) {
  const timer = useRef<ReturnType<typeof setInterval>>(undefined);
  useEffect(() => () => clearInterval(timer.current), []);
  return (direction: 1 | -1) => ({
    onLongPress: () => {
      let turns = 0;
      clearInterval(timer.current);
      timer.current = setInterval(() => {
        turn(direction * heldMonths(turns));
        turns += 1;
      }, EVERY);
    },
    onPressOut: () => clearInterval(timer.current),
  });
}
