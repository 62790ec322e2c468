import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';

const FALLBACK_MS = 2000;

export interface Presence {
  /** False once the owner has cleared the value: the sheets inside close. */
  present: boolean;
  /** A sheet tells whether it has left the screen; without an answer it is forgotten. */
  track(sheet: symbol, exited?: boolean): void;
}

export const PresenceContext = createContext<Presence | null>(null);

interface SheetPresenceProps<T> {
  /** What the sheet inside shows; null, undefined or false closes it. */
  value: T | null | undefined | false;
  children: (value: T) => ReactNode;
}

/** Keeps a sheet's content on screen while it animates out after its value was cleared. */
export const SheetPresence = <T,>({ value, children }: SheetPresenceProps<T>) => {
  const outer = useContext(PresenceContext);
  const isSet = value !== null && value !== undefined && value !== false;
  const present = isSet && (outer?.present ?? true);

  const [held, setHeld] = useState<{ value: T } | null>(null);
  if (isSet && present && !(held && Object.is(held.value, value))) setHeld({ value });

  const exits = useRef(new Map<symbol, boolean>());
  const isPresent = useRef(present);

  const clearWhenGone = useCallback(() => {
    if (!isPresent.current && [...exits.current.values()].every(Boolean)) setHeld(null);
  }, []);

  // Before the sheets inside report, which they do in effects of their own.
  useLayoutEffect(() => {
    isPresent.current = present;
  }, [present]);

  useEffect(() => {
    clearWhenGone();
    if (present) return;
    const timer = setTimeout(() => setHeld(null), FALLBACK_MS);
    return () => clearTimeout(timer);
  }, [present, clearWhenGone]);

  const trackOuter = outer?.track;
  const track = useCallback(
    (sheet: symbol, exited?: boolean) => {
      if (exited === undefined) exits.current.delete(sheet);
      else exits.current.set(sheet, exited);
      clearWhenGone();
      // The outer one holds what draws this sheet too.
      trackOuter?.(sheet, exited);
    },
    [clearWhenGone, trackOuter],
  );
  const presence = useMemo<Presence>(() => ({ present, track }), [present, track]);

  return held && <PresenceContext value={presence}>{children(held.value)}</PresenceContext>;
};
