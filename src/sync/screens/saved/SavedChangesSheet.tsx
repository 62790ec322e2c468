import { useState } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Button, ErrorLine, Sheet, Text } from '@/ui';
import { joinMeta } from '@/wording';
import type { RecoverableCopy } from '../../engine/syncView';
import { useCloudSync } from '../../provider/useCloudSync';
import { syncErrorMessage } from '../../transport/syncErrorMessage';
import { savedCopyTime } from './savedCopyTime';

/** The changes whose items were deleted meanwhile, each to be made a new item. */
export const SavedChangesSheet = ({ onClose }: { onClose: () => void }) => {
  const { recoverable, engine } = useCloudSync();
  const { zone, timeFormat } = usePreferences();
  const timeOf = ({ entity }: RecoverableCopy): string => savedCopyTime(entity, zone, timeFormat);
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
            <View>
              <Text variant="itemTitle" userContent>
                {copy.title}
              </Text>
              {timeOf(copy) !== '' && (
                <Text variant="bodySmall" tone="muted">
                  {timeOf(copy)}
                </Text>
              )}
            </View>
            <Button
              secondary
              disabled={restoring}
              accessibilityLabel={t('common.a11yJoin', {
                first: t('sync.saved.restore'),
                second: joinMeta([copy.title, timeOf(copy)]),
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
