import { useState } from 'react';
import { failureText } from '@/wording';

/** Hands a correction over: the editor closes when it was taken, else it stays and says why. */
export function useEditSubmit<Patch>(
  onSave: (patch: Patch) => Promise<unknown>,
  onClose: () => void,
  fallback: string,
) {
  const [error, setError] = useState('');
  const submit = async (patch: Patch): Promise<void> => {
    setError('');
    try {
      await onSave(patch);
      onClose();
    } catch (failure) {
      setError(failureText(failure, fallback));
    }
  };
  return { error, submit };
}
