import { View } from 'react-native';
import { t } from '@/i18n';
import { pageGutter, spacing } from '@/theme';
import { Button, ErrorLine } from '@/ui';
import type { DaysView } from './useDaysScreen';

/** Below every header: what went wrong, and the way to read the days again. */
export const DaysBanner = ({ view }: { view: DaysView }) =>
  view.error || view.message ? (
    <View style={{ gap: spacing.xs, paddingHorizontal: pageGutter, paddingBottom: spacing.sm }}>
      <ErrorLine text={view.error} />
      {/* Damaged data stay unreadable. */}
      {view.error && view.error !== t('data.damaged') && (
        <Button secondary compact onPress={() => void view.reload()}>
          {t('days.retryLoading')}
        </Button>
      )}
      <ErrorLine text={view.message} />
    </View>
  ) : null;
