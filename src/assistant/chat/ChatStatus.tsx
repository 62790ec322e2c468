import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, Text } from '@/ui';
import type { ConversationState } from '../conversation/conversationState';

interface ChatStatusProps {
  state: ConversationState;
  pendingExecution: boolean;
  busy: boolean;
  onRetry: () => void;
  onCheckSave: () => void;
}

const Note = ({ text, live = false }: { text: string; live?: boolean }) => (
  <Text variant="bodySmall" tone="muted" aria-live={live ? 'polite' : undefined}>
    {text}
  </Text>
);

const Small = ({ label, disabled, onPress }: { label: string; disabled?: boolean; onPress: () => void }) => (
  <View style={{ flexDirection: 'row' }}>
    <Button secondary compact disabled={disabled} onPress={onPress}>
      {label}
    </Button>
  </View>
);

/** What goes on below the last turn, and what can be done about it. */
export const ChatStatus = ({ state, pendingExecution, busy, onRetry, onCheckSave }: ChatStatusProps) => {
  const { phase, pending, progress, error, softError, errorDetail, noRetry } = state;
  const retry = pending && <Small label={t('common.retry')} onPress={onRetry} />;
  return (
    <View style={{ gap: spacing.xs }}>
      {phase === 'sending' && <Note live text={progress ?? t('zolvi.chat.working')} />}
      {pendingExecution && (
        <>
          <Note text={t('zolvi.chat.saveUnknown')} />
          <Small label={t('zolvi.chat.checkSave')} disabled={busy} onPress={onCheckSave} />
        </>
      )}
      {phase === 'stopped' && (
        <>
          <Note text={t('zolvi.chat.stopped')} />
          {retry}
        </>
      )}
      {error !== '' && (
        <>
          {softError ? (
            <Text variant="bodySmall" tone="muted" role="alert">
              {error}
            </Text>
          ) : (
            <ErrorLine text={error} />
          )}
          {errorDetail && <Note text={errorDetail} />}
          {!noRetry && retry}
        </>
      )}
    </View>
  );
};
