/** For so many milliseconds after a drag presses are ignored: the lifting finger means no press. */
export const PRESS_BLOCK = 250;

/** Whether presses are still ignored. A clock that was set back meanwhile must not hold them up for years. */
export function isIgnoredUntil(end: number): boolean {
  const left = end - Date.now();
  return left > 0 && left <= PRESS_BLOCK;
}
