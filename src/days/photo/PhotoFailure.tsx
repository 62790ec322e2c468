import { View } from 'react-native';
import { spacing } from '@/theme';
import { Button, ErrorLine } from '@/ui';

interface PhotoFailureProps {
  text: string;
  retryLabel: string;
  onRetry: () => void;
}

/** Why a photo can't be seen, and another try. */
export const PhotoFailure = ({ text, retryLabel, onRetry }: PhotoFailureProps) => (
  <View style={{ gap: spacing.xs }}>
    <ErrorLine text={text} />
    <Button secondary compact onPress={onRetry}>
      {retryLabel}
    </Button>
  </View>
);
