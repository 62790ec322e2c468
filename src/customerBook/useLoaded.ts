import { useEffect, useEffectEvent, useState } from 'react';
import { useStore } from '@/state';
import { errorText } from '@/ui';
import { customersVersion } from './customersVersion';

export interface LoadedState<Data> {
  status: 'loading' | 'ready' | 'error';
  /** What was loaded last under this key; stays while it is loaded again, and when that fails. */
  data: Data | null;
  error: string;
  /** Names what is loaded. */
  key: string;
  retry: () => void;
}

interface Result<Data> extends Omit<LoadedState<Data>, 'retry'> {
  /** Which load it came from. */
  turn: number;
}

/** Loads what a screen shows, and again whenever the customer book changes. */
export function useLoaded<Data>(load: () => Promise<Data>, key: string, skip = false): LoadedState<Data> {
  const [attempt, setAttempt] = useState(0);
  const [retry] = useState(() => () => setAttempt((count) => count + 1));
  // Both only grow, so that every change of either makes a new turn.
  const turn = useStore(customersVersion) + attempt;
  const [result, setResult] = useState<Result<Data> | null>(null);
  const startLoad = useEffectEvent(load);

  useEffect(() => {
    if (skip) return;
    let isCurrent = true;
    const settle = (outcome: Pick<Result<Data>, 'status' | 'error'> & { data?: Data }): void => {
      if (!isCurrent) return;
      setResult((before) => {
        const known = before?.key === key ? before.data : null;
        return { data: known, ...outcome, key, turn };
      });
    };
    startLoad().then(
      (data) => settle({ status: 'ready', data, error: '' }),
      (error) => settle({ status: 'error', error: errorText(error) }),
    );
    return () => {
      isCurrent = false;
    };
  }, [key, turn, skip]);

  const known = result?.key === key ? result : null;
  if (known?.turn === turn) return { status: known.status, data: known.data, error: known.error, key, retry };
  return { status: 'loading', data: known?.data ?? null, error: '', key, retry };
}
