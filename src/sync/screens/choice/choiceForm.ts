import type { TextKey } from '@/i18n';
import type { SyncView } from '../../engine/syncView';
import type { ChoiceMode } from './choiceFlow';

interface ChoiceFooterForm {
  labelKey: TextKey;
  destructive: boolean;
  disabled: boolean;
}

interface Situation {
  view: Pick<SyncView, 'choice' | 'choiceError' | 'online'>;
  mode: ChoiceMode | null;
  locked: boolean;
  checking: boolean;
}

const isUncounted = ({ choice, choiceError }: Situation['view']): boolean =>
  choice !== null && (choice.cloudCount === null || choiceError === 'load');

const labelKey = ({ view, mode, locked }: Situation): TextKey => {
  if (locked) return 'sync.choice.preparing';
  if (!view.choice) return 'sync.choice.retry';
  if (mode === null) return 'sync.choice.chooseOption';
  return mode === 'merge' ? 'sync.choice.mergeConfirm' : 'sync.choice.replaceConfirm';
};

/** The button that does what was chosen. */
export const choiceButton = (situation: Situation): ChoiceFooterForm => {
  const { view, mode, locked, checking } = situation;
  return {
    labelKey: labelKey(situation),
    destructive: !locked && view.choice !== null && mode === 'replace',
    disabled: locked || checking || !view.online || isUncounted(view) || (view.choice !== null && !mode),
  };
};

/** Whether the user is offered to look for the network again. */
export const offersConnection = ({ view, checking }: Pick<Situation, 'view' | 'checking'>): boolean =>
  view.choice !== null && !checking && (!view.online || isUncounted(view));
