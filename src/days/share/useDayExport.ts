import { useEffect, useRef, useState } from 'react';
import type { View } from 'react-native';
import type { ShareFormat } from '@/dayArt';
import { t } from '@/i18n';
import { type ExportAction, exportDay, PhotoAccessError } from './exportDay';

/** Saves and shares what a view shows, one picture at a time, and tells what came of it. */
export function useDayExport(format: ShareFormat) {
  const view = useRef<View>(null);
  const isMounted = useRef(false);
  const isRunning = useRef(false);
  const [running, setRunning] = useState<ExportAction | null>(null);
  const [result, setResult] = useState('');
  const [error, setError] = useState('');

  useEffect(() => {
    isMounted.current = true;
    return () => {
      isMounted.current = false;
    };
  }, []);

  const run = async (action: ExportAction): Promise<void> => {
    // The second tap of a double one comes before the button is drawn as busy.
    if (isRunning.current) return;
    isRunning.current = true;
    setRunning(action);
    setResult('');
    setError('');
    const failure = action === 'save' ? t('days.share.saveFailed') : t('days.share.shareFailed');
    const [told, failed] = await exportDay(view.current, format, action).then(
      (text) => [text, ''] as const,
      (reason) => ['', reason instanceof PhotoAccessError ? reason.message : failure] as const,
    );
    isRunning.current = false;
    if (!isMounted.current) return;
    setResult(told);
    setError(failed);
    setRunning(null);
  };

  return { view, running, result, error, run, setError, forgetResult: () => setResult('') };
}

export type DayExport = ReturnType<typeof useDayExport>;
