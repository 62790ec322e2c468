import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii, spacing } from '@/theme';
import { Button, PressableOpacity } from '../buttons';
import { Text } from '../text';

interface EmptyStateProps {
  message: string;
  action?: { label: string; onPress: () => void; primary?: boolean };
}

/** What an empty list says, and what can be done about it. */
export const EmptyState = ({ message, action }: EmptyStateProps) => {
  const { colors } = usePreferences();
  return (
    <View
      style={{
        alignItems: 'center',
        gap: spacing.sm,
        padding: spacing.xl,
        borderRadius: radii.card,
        borderWidth: 1,
        borderColor: colors.line,
      }}
    >
      <Text variant="body" tone="muted" style={{ textAlign: 'center' }}>
        {message}
      </Text>
      {action && (
        <Button secondary={!action.primary} onPress={action.onPress}>
          {action.label}
        </Button>
      )}
    </View>
  );
};

interface ActionBannerProps {
  message: string;
  action: string;
  onPress: () => void;
}

/** A highlighted line about something that waits to be done. */
export const ActionBanner = ({ message, action, onPress }: ActionBannerProps) => {
  const { colors } = usePreferences();
  return (
    <PressableOpacity
      role="button"
      aria-label={t('common.a11yJoin', { first: message, second: action })}
      onPress={onPress}
      style={{
        minHeight: minTouchTarget,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        paddingVertical: spacing.sm,
        paddingHorizontal: spacing.md,
        borderRadius: radii.card,
        backgroundColor: colors.highlight,
      }}
    >
      <Text variant="body" tone="onHighlight" style={{ flex: 1 }}>
        {message}
      </Text>
      <Text variant="label" tone="onHighlight">
        {action}
      </Text>
    </PressableOpacity>
  );
};
