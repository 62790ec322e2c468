import { Pressable, View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { iconSizes, spacing } from '@/theme';
import { Icon, type IconName, Text } from '@/ui';
import { reminderIcon } from './ItemLead';

interface LinkedItemRowProps {
  icon: IconName;
  title: string;
  summary: string;
  onPress?: () => void;
  disabled?: boolean;
}

/** A line that opens another item from a sheet. */
export const LinkedItemRow = ({ icon, title, summary, onPress, disabled = false }: LinkedItemRowProps) => {
  const { colors } = usePreferences();
  return (
    <Pressable
      role="button"
      aria-label={t('schedule.a11y.open', { title })}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={{
        minHeight: 64,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        paddingVertical: spacing.sm,
        marginBottom: spacing.xs,
        borderBottomWidth: 1,
        borderBottomColor: colors.line,
      }}
    >
      <Icon name={icon} size={iconSizes.md} />
      <View style={{ flex: 1, minWidth: 0 }}>
        <Text variant="itemTitle" userContent>
          {title}
        </Text>
        <Text variant="bodySmall" tone="muted">
          {summary}
        </Text>
      </View>
      <Icon name="chevron-right" size={22} color={colors.muted} />
    </Pressable>
  );
};

interface ReminderDetailRowProps extends Omit<LinkedItemRowProps, 'icon'> {
  alarm: boolean;
}

export const ReminderDetailRow = ({ alarm, ...row }: ReminderDetailRowProps) => (
  <LinkedItemRow {...row} icon={reminderIcon(alarm)} />
);
