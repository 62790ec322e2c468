import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { spacing } from '@/theme';
import { Sheet } from '../sheet/Sheet';
import { ConfirmationActions, type ConfirmationActionsProps } from './ConfirmationActions';

interface ConfirmationSheetProps extends ConfirmationActionsProps {
  visible?: boolean;
  /** The question. */
  title: string;
}

/** Asks before something is done. Nothing dismisses it while the confirmed action runs. */
export const ConfirmationSheet = (props: PropsWithChildren<ConfirmationSheetProps>) => {
  const { visible = true, title, children, ...actions } = props;
  return (
    <Sheet
      visible={visible}
      title={title}
      confirmation
      onClose={actions.onCancel}
      dismissDisabled={actions.busy}
      // A button with a text of its own keeps it while the action runs.
      footer={<ConfirmationActions {...actions} busyLabel={actions.busyLabel ?? actions.confirmLabel} />}
    >
      <View style={{ gap: spacing.sm }}>{children}</View>
    </Sheet>
  );
};
