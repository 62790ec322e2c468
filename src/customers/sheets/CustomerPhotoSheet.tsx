import { useState } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { removeCustomerPhoto, setCustomerPhoto } from '@/customerBook';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { ActionRow, AppError, ErrorLine, Sheet, Text } from '@/ui';
import { PhotoProblem, pickPhoto } from './customerPicture';
import { pickedFor } from './photoInProgress';

interface CustomerPhotoSheetProps {
  customerId: string;
  name: string;
  hasPhoto: boolean;
  onClose: () => void;
}

const problemText = (failure: unknown): string =>
  failure instanceof PhotoProblem || failure instanceof AppError
    ? failure.message
    : t('customers.photo.failed');

export const CustomerPhotoSheet = ({ customerId, name, hasPhoto, onClose }: CustomerPhotoSheetProps) => {
  const { colors } = usePreferences();
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState('');

  const run = async (action: () => Promise<unknown>): Promise<void> => {
    setBusy(true);
    setError('');
    try {
      await action();
      onClose();
    } catch (failure) {
      setError(problemText(failure));
    }
    setBusy(false);
  };
  const choose = (camera: boolean) => () =>
    run(async () => {
      const photo = await pickedFor(customerId, () => pickPhoto(camera));
      if (photo) await setCustomerPhoto(customerId, photo);
    });

  return (
    <Sheet visible title={name} onClose={onClose} dismissDisabled={busy}>
      <ActionRow icon="image" label={t('customers.photo.library')} disabled={busy} onPress={choose(false)} />
      <ActionRow icon="camera" label={t('customers.photo.camera')} disabled={busy} onPress={choose(true)} />
      {hasPhoto && (
        <ActionRow
          icon="trash-2"
          destructive
          label={t('customers.photo.remove')}
          disabled={busy}
          onPress={() => run(() => removeCustomerPhoto(customerId))}
        />
      )}
      {busy && (
        <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs, padding: spacing.sm }}>
          <ActivityIndicator color={colors.ink} />
          <Text variant="bodySmall" tone="muted">
            {t('customers.photo.saving')}
          </Text>
        </View>
      )}
      <ErrorLine text={error} />
    </Sheet>
  );
};
