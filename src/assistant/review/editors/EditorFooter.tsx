import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine } from '@/ui';

interface EditorFooterProps {
  error: string;
  busy: boolean;
  disabled: boolean;
  onDone: () => void;
}

export const EditorFooter = ({ error, busy, disabled, onDone }: EditorFooterProps) => (
  <View style={{ gap: spacing.xs }}>
    <ErrorLine text={error} />
    <Button busy={busy} busyLabel={t('common.saving')} disabled={disabled} onPress={onDone}>
      {t('zolvi.edit.done')}
    </Button>
  </View>
);
