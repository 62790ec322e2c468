import { ActivityIndicator, View } from 'react-native';
import { t } from '@/i18n';
import { openAppSettings } from '@/platform/appSettings';
import { usePreferences } from '@/preferences';
import { useStore } from '@/state';
import { spacing } from '@/theme';
import { Button, ErrorLine, Text } from '@/ui';
import type { VoiceNote } from '../voice/voiceNote';

const openSettings = async (): Promise<void> => {
  try {
    await openAppSettings();
  } catch {
    // The text above the button says where to go.
  }
};

/** How a recording becomes text, and why it did not. */
export const VoiceStatus = ({ note }: { note: VoiceNote }) => {
  const { colors } = usePreferences();
  const isTranscribing = useStore(note, ({ phase }) => phase === 'transcribing');
  const error = useStore(note, (state) => state.error);
  const isDenied = useStore(note, ({ denied }) => denied);
  if (isTranscribing) {
    return (
      <View
        aria-live="polite"
        style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs, marginBottom: spacing.sm }}
      >
        <ActivityIndicator color={colors.muted} />
        <Text variant="bodySmall" tone="muted">
          {t('zolvi.voice.transcribing')}
        </Text>
      </View>
    );
  }
  if (!error) return null;
  return (
    <View style={{ alignItems: 'flex-start', gap: spacing.xs, marginBottom: spacing.sm }}>
      <ErrorLine text={error} />
      {isDenied && (
        <Button secondary compact onPress={() => void openSettings()}>
          {t('common.openSettings')}
        </Button>
      )}
    </View>
  );
};
