import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { ActionButtons, ErrorLine, Text } from '@/ui';
import type { DayExport } from './useDayExport';

interface ShareFooterProps {
  exporting: DayExport;
  /** Why the picture can't be seen. */
  failure: string;
  disabled: boolean;
}

/** What came of the last picture, and the ways for the next one. */
export const ShareFooter = ({ exporting, failure, disabled }: ShareFooterProps) => {
  const { running } = exporting;
  const error = exporting.error || failure;
  return (
    <View style={{ gap: spacing.sm }}>
      {exporting.result !== '' && (
        <Text variant="bodySmall" aria-live="polite" style={{ textAlign: 'center' }}>
          {exporting.result}
        </Text>
      )}
      {error !== '' && (
        <View style={{ alignItems: 'center' }}>
          <ErrorLine text={error} />
        </View>
      )}
      <ActionButtons
        leading={{
          icon: 'download',
          label: t('days.share.save'),
          busy: running === 'save',
          busyLabel: t('common.saving'),
          disabled,
          onPress: () => void exporting.run('save'),
        }}
        trailing={{
          icon: 'share-2',
          primary: true,
          label: t('common.share'),
          busy: running === 'share',
          busyLabel: t('days.share.sharing'),
          disabled,
          onPress: () => void exporting.run('share'),
        }}
      />
    </View>
  );
};
