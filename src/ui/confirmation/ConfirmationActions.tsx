import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button } from '../buttons';

export interface ConfirmationActionsProps {
  onConfirm: () => void;
  onCancel: () => void;
  /** The confirmed action is running. */
  busy?: boolean;
  disabled?: boolean;
  confirmLabel?: string;
  busyLabel?: string;
  cancelLabel?: string;
  destructive?: boolean;
}

/** The two answers to a question; unless told otherwise it is about a deletion. */
export const ConfirmationActions = (props: ConfirmationActionsProps) => {
  const { busy = false, disabled = false, destructive = true } = props;
  return (
    // Reversed, so that the keyboard's focus comes first to the answer that changes nothing.
    <View style={{ flexDirection: 'column-reverse', gap: spacing.sm }}>
      <Button secondary disabled={busy} onPress={props.onCancel}>
        {props.cancelLabel ?? t('common.cancel')}
      </Button>
      <Button
        destructive={destructive}
        disabled={disabled}
        busy={busy}
        busyLabel={props.busyLabel ?? t('ui.deleting')}
        onPress={props.onConfirm}
      >
        {props.confirmLabel ?? t('common.delete')}
      </Button>
    </View>
  );
};
