import { type LocalState, newLocalState } from './state/localState';

/** Ids for tests: "id-1", "id-2" and so on. */
export const countedIds = (): (() => string) => {
  let last = 0;
  return () => {
    last += 1;
    return `id-${last}`;
  };
};

export const stateWith = (values: Partial<LocalState> = {}): LocalState => ({
  ...newLocalState(() => 'device'),
  ...values,
});
