import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, pageGutter, radii, spacing } from '@/theme';
import { Icon, IconButton, PageHeader, PressableOpacity, Text } from '@/ui';

interface ChatHeaderProps {
  onBack: () => void;
  backDisabled: boolean;
  /** Missing while there is nothing to begin anew. */
  onNew?: () => void;
  newDisabled: boolean;
  /** The name of the customer that the chat is about. */
  about?: string;
  onDropCustomer: () => void;
}

export const ChatHeader = ({ about, onDropCustomer, onNew, newDisabled, ...back }: ChatHeaderProps) => (
  <View>
    <PageHeader
      title={t('zolvi.chat.title')}
      {...back}
      action={
        onNew && (
          <IconButton name="edit-3" label={t('zolvi.chat.new')} disabled={newDisabled} onPress={onNew} />
        )
      }
    />
    {about && <AboutCustomer name={about} onDrop={onDropCustomer} />}
  </View>
);

/** Says whom the user's messages are about. */
const AboutCustomer = ({ name, onDrop }: { name: string; onDrop: () => void }) => {
  const { colors } = usePreferences();
  return (
    <View style={{ flexDirection: 'row', paddingHorizontal: pageGutter, paddingBottom: spacing.xs }}>
      <View
        style={{
          flexShrink: 1,
          flexDirection: 'row',
          alignItems: 'center',
          paddingStart: spacing.md,
          borderRadius: radii.pill,
          backgroundColor: colors.accentSoft,
        }}
      >
        <Text variant="label" numberOfLines={1} style={{ flexShrink: 1 }}>
          {t('zolvi.chat.about', { name })}
        </Text>
        <PressableOpacity
          role="button"
          aria-label={t('zolvi.chat.aboutRemove', { name })}
          onPress={onDrop}
          style={{
            width: minTouchTarget,
            height: minTouchTarget,
            alignItems: 'center',
            justifyContent: 'center',
          }}
        >
          <Icon name="x" size={16} />
        </PressableOpacity>
      </View>
    </View>
  );
};
