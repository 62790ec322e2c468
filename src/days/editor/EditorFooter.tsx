import { View } from 'react-native';
import type { DateKey, MatterDay } from '@/core';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { ActionButtons, Button, ErrorLine } from '@/ui';
import { type DayEditorFlow, type EditorState, PLAIN_EFFECTS } from './dayEditorFlow';
import { footerLabel, isFooterDisabled } from './editorTexts';

interface ApplyActionsProps {
  ready: boolean;
  onReset: () => void;
  onApply: () => void;
}

/** Below a view whose choices wait to be applied. */
export const ApplyActions = ({ ready, onReset, onApply }: ApplyActionsProps) => (
  <ActionButtons
    leading={{ label: t('days.photo.reset'), disabled: !ready, onPress: onReset }}
    trailing={{ label: t('common.apply'), disabled: !ready, onPress: onApply, primary: true }}
  />
);

interface EditorFooterProps {
  flow: DayEditorFlow;
  state: EditorState;
  today: DateKey;
  storedDay: MatterDay | null;
  isPhotoReady: boolean;
  onSave: () => void;
}

/** The button that finishes what the sheet shows. */
export const EditorFooter = ({ flow, state, today, storedDay, isPhotoReady, onSave }: EditorFooterProps) => {
  const { step, cropFrame, pendingEffects, saving, error } = state;
  if (pendingEffects) {
    return (
      <ApplyActions
        ready={isPhotoReady}
        onReset={() => flow.changeEffects(PLAIN_EFFECTS)}
        onApply={flow.applyEffects}
      />
    );
  }
  if (cropFrame) {
    return (
      <ApplyActions
        ready={isPhotoReady && cropFrame.width > 0 && cropFrame.height > 0}
        onReset={() => flow.changeCrop({ scale: 1, x: 0, y: 0 })}
        onApply={flow.applyCrop}
      />
    );
  }
  const finish = (): void => {
    if (step === 'decoration') flow.applyDecoration();
    else if (step === 'form' || step === 'style') onSave();
    else flow.go('form');
  };
  return (
    <View style={{ gap: spacing.sm }}>
      <ErrorLine text={error} />
      <Button busy={saving} disabled={isFooterDisabled(state, today)} onPress={finish}>
        {footerLabel(state, storedDay !== null)}
      </Button>
    </View>
  );
};
