import { createContext, useContext } from 'react';
import { type Toast, ToastView } from './ToastView';

export const CurrentToastContext = createContext<Toast | null>(null);

/** The current toast, drawn in a window of its own that would otherwise cover it. */
export const CurrentToast = ({ atTop }: { atTop?: boolean }) => (
  <ToastView toast={useContext(CurrentToastContext)} atTop={atTop} />
);
