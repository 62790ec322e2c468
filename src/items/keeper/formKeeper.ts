import {
  type Dispatch,
  type RefObject,
  type SetStateAction,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';

/**
 * A form's state by field, which outlives the form's component: a form that comes back under the same keeper
 * is as the user left it. A key always holds the same type.
 */
export interface FormKeeper {
  has(key: string): boolean;
  /** Only for a key that it has. */
  get<T>(key: string): T;
  set(key: string, value: unknown): void;
}

interface ChildEntry {
  identity: unknown;
  keeper: FormKeeper;
}

const createKeeper = (): FormKeeper => new Map();

/** An empty keeper for each thing being edited: a new one whenever the identity changes. */
export function useFormKeeper(identity: unknown): FormKeeper {
  // The compiler would make a single keeper and hand it to every form.
  'use no memo';
  const [kept, setKept] = useState<ChildEntry>(() => ({ identity, keeper: createKeeper() }));
  if (Object.is(kept.identity, identity)) return kept.keeper;
  const renewed = { identity, keeper: createKeeper() };
  setKept(renewed);
  return renewed.keeper;
}

/** Component state that the keeper remembers. */
export function useKeptState<T>(
  keeper: FormKeeper | undefined,
  key: string,
  initial: T | (() => T),
): [T, Dispatch<SetStateAction<T>>] {
  const [value, setValue] = useState<T>(() => {
    if (keeper?.has(key)) return keeper.get<T>(key);
    return initial instanceof Function ? initial() : initial;
  });
  useLayoutEffect(() => {
    keeper?.set(key, value);
  });
  return [value, setValue];
}

/** A reference that the keeper remembers. */
export function useKeptRef<T>(keeper: FormKeeper | undefined, key: string, initial: T): RefObject<T> {
  const own = useRef(initial);
  const [kept] = useState(() => (keeper?.has(key) ? keeper.get<RefObject<T>>(key) : own));
  useLayoutEffect(() => {
    keeper?.set(key, kept);
  }, [keeper, key, kept]);
  return kept;
}

/** The keeper of a form inside another form, renewed whenever the identity changes. */
export function useChildKeeper(parent: FormKeeper | undefined, key: string, identity: unknown): FormKeeper {
  'use no memo';
  const entry = useMemo<ChildEntry>(() => {
    const kept = parent?.has(key) ? parent.get<ChildEntry>(key) : undefined;
    return kept && Object.is(kept.identity, identity) ? kept : { identity, keeper: createKeeper() };
  }, [parent, key, identity]);
  useLayoutEffect(() => {
    parent?.set(key, entry);
  }, [parent, key, entry]);
  return entry.keeper;
}
