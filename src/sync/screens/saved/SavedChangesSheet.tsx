import { useState } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, Sheet, Text } from '@/ui';
import type { RecoverableCopy } from '../../engine/syncView';
import { useCloudSync } from '../../provider/useCloudSync';
import { syncErrorMessage } from '../../transport/syncErrorMessage';

/** The changes whose items were deleted meanwhile, each to be made a new item. */
export const SavedChangesSheet = ({ onClose }: { onClose: () => void }) => {
  const { recoverable, engine } = useCloudSync();
  const [restoring, setRestoring] = useState(false);
  const [error, setError] = useState('');

  const restore = async ({ entityId, at }: RecoverableCopy): Promise<void> => {
    setRestoring(true);
    setError('');
    try {
      await engine.restoreCopy(entityId, at);
    } catch (failure) {
      setError(syncErrorMessage(failure));
    }
    setRestoring(false);
  };
  return (
    <Sheet
      visible
      title={t('sync.saved.title')}
      onClose={onClose}
      dismissDisabled={restoring}
      footer={
        <Button secondary disabled={restoring} onPress={onClose}>
          {t('common.done')}
        </Button>
      }
    >
      <View style={{ gap: spacing.lg }}>
        <Text variant="body" tone="muted">
          {t('sync.saved.body')}
        </Text>
        {recoverable.map((copy) => (
          <View key={`${copy.entityId}${copy.at}`} style={{ gap: spacing.xs }}>
            <Text variant="itemTitle" userContent>
              {copy.title}
            </Text>
            <Button
              secondary
              disabled={restoring}
              accessibilityLabel={t('common.a11yJoin', {
                first: t('sync.saved.restore'),
                second: copy.title,
              })}
              onPress={() => restore(copy)}
            >
              {t('sync.saved.restore')}
            </Button>
          </View>
        ))}
        {recoverable.length === 0 && <Text variant="body">{t('sync.saved.allRestored')}</Text>}
        <ErrorLine text={error} />
      </View>
    </Sheet>
  );
};
