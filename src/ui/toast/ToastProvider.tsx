import { createContext, type PropsWithChildren, useContext, useEffect, useMemo, useState } from 'react';
import { announce } from '@/platform/announce';
import { CurrentToast, CurrentToastContext } from './CurrentToast';
import type { Toast } from './ToastView';

const SHOWN_MS = 2000;

interface ToastAccess {
  /** Shows a short message in place of the current one, and has it read out. */
  show(message: string): void;
}

const ToastContext = createContext<ToastAccess | null>(null);

export const ToastProvider = ({ children }: PropsWithChildren) => {
  const [toast, setToast] = useState<Toast | null>(null);

  useEffect(() => {
    if (!toast) return;
    const timer = setTimeout(() => setToast(null), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [toast]);

  const access = useMemo<ToastAccess>(
    () => ({
      show(message) {
        setToast((current) => ({ message, key: (current?.key ?? 0) + 1 }));
        announce(message);
      },
    }),
    [],
  );
  return (
    <ToastContext value={access}>
      <CurrentToastContext value={toast}>
        {children}
        <CurrentToast />
      </CurrentToastContext>
    </ToastContext>
  );
};

export const useToast = (): ToastAccess => {
  const access = useContext(ToastContext);
  if (!access) throw new Error('ToastProvider missing');
  return access;
};
