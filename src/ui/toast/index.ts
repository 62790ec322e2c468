export { useToastShown } from './CurrentToast';
export { ToastProvider, useToast } from './ToastProvider';
