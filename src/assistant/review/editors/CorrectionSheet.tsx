import type { PropsWithChildren, ReactNode } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, Sheet } from '@/ui';

/** What every sheet is given that corrects a proposed customer or follow-up. */
export interface Correction {
  busy: boolean;
  error: string;
  onClose: () => void;
}

interface CorrectionSheetProps extends Correction {
  title: string;
  disabled: boolean;
  onDone: () => void;
  overlays?: ReactNode;
}

export const CorrectionSheet = (props: PropsWithChildren<CorrectionSheetProps>) => {
  const { title, busy, error, disabled, onDone, onClose, overlays, children } = props;
  return (
    <Sheet
      visible
      push
      title={title}
      dismissDisabled={busy}
      onClose={onClose}
      overlays={overlays}
      footer={
        <View style={{ gap: spacing.xs }}>
          <ErrorLine text={error} />
          <Button busy={busy} busyLabel={t('common.saving')} disabled={disabled} onPress={onDone}>
            {t('zolvi.edit.done')}
          </Button>
        </View>
      }
    >
      {children}
    </Sheet>
  );
};
