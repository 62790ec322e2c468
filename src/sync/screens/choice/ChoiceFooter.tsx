import { View } from 'react-native';
import { t } from '@/i18n';
import { useStore } from '@/state';
import { spacing } from '@/theme';
import { Button } from '@/ui';
import { useCloudSync } from '../../provider/useCloudSync';
import { accountChoiceLocked } from './accountChoice';
import type { ChoiceFlow } from './choiceFlow';
import { choiceButton } from './choiceForm';

/** The answers to the question, for the foot of the sheet around it. */
export const ChoiceFooter = ({ flow }: { flow: ChoiceFlow }) => {
  const view = useCloudSync();
  const { mode, busy, connecting } = useStore(flow);
  const locked = accountChoiceLocked(busy, view.status);
  const checking = connecting || view.checkingChoice;
  const { labelKey, destructive, disabled } = choiceButton({ view, mode, locked, checking });
  return (
    <View style={{ gap: spacing.sm }}>
      <Button destructive={destructive} disabled={disabled} onPress={flow.submit}>
        {t(labelKey)}
      </Button>
      <Button secondary disabled={locked} onPress={flow.later}>
        {t('sync.choice.later')}
      </Button>
    </View>
  );
};
