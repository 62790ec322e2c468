import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii, spacing } from '@/theme';
import { Button, ErrorLine, PressableOpacity, Text } from '@/ui';

const EXAMPLES = [
  'zolvi.chat.example.record',
  'zolvi.chat.example.schedule',
  'zolvi.chat.example.query',
] as const;

interface ChatWelcomeProps {
  error: string;
  pendingExecution: boolean;
  busy: boolean;
  /** Puts an example where the user writes. */
  onExample: (text: string) => void;
  onCheckSave: () => void;
}

/** What the assistant can do, for those who have not said anything yet. */
export const ChatWelcome = ({ error, pendingExecution, busy, onExample, onCheckSave }: ChatWelcomeProps) => {
  const { colors } = usePreferences();
  return (
    <View style={{ gap: spacing.md }}>
      <View style={{ gap: spacing.xs }}>
        <Text variant="title" role="heading">
          {t('zolvi.chat.headline')}
        </Text>
        <Text variant="body" tone="muted">
          {t('zolvi.chat.intro')}
        </Text>
      </View>
      <View style={{ gap: spacing.xs }}>
        {EXAMPLES.map((key) => (
          <PressableOpacity
            key={key}
            role="button"
            onPress={() => onExample(t(key))}
            style={{
              minHeight: minTouchTarget,
              justifyContent: 'center',
              paddingVertical: spacing.sm,
              paddingHorizontal: spacing.md,
              borderRadius: radii.control,
              backgroundColor: colors.accentSoft,
            }}
          >
            <Text variant="body">{t(key)}</Text>
          </PressableOpacity>
        ))}
      </View>
      <Text variant="bodySmall" tone="muted">
        {t('zolvi.chat.reviewNote')}
      </Text>
      <ErrorLine text={error} />
      {pendingExecution && (
        <Button disabled={busy} onPress={onCheckSave}>
          {t('zolvi.chat.checkSave')}
        </Button>
      )}
    </View>
  );
};
