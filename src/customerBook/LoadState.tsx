import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, ErrorLine, Loading } from '@/ui';

interface LoadStateProps {
  /** Why nothing could be loaded; empty while it is on its way. */
  error: string;
  onRetry: () => void;
}

/** Stands where something will show once it has loaded. */
export const LoadState = ({ error, onRetry }: LoadStateProps) => (
  <View style={{ gap: spacing.sm, paddingVertical: spacing.md }}>
    <ErrorLine text={error} />
    {error ? (
      <Button secondary onPress={onRetry}>
        {t('common.retry')}
      </Button>
    ) : (
      <Loading />
    )}
  </View>
);
