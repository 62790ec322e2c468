import { View } from 'react-native';
import { formatNumber, t } from '@/i18n';
import { useStore } from '@/state';
import { spacing } from '@/theme';
import { ActionButtons, coverLastPress, Text } from '@/ui';
import { VoiceWave } from '../voice/VoiceWave';
import { VOICE_LIMIT_MS, type VoiceNote } from '../voice/voiceNote';

/** "1:15" */
const clockText = (milliseconds: number): string => {
  const seconds = Math.floor(milliseconds / 1000);
  return `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;
};

/** Stands in place of the field while the user speaks. */
export const RecordingPanel = ({ note }: { note: VoiceNote }) => {
  const { elapsed, metering } = useStore(note);
  return (
    <View style={{ gap: spacing.sm }}>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs }}>
        <Text variant="label" tone="danger" aria-live="polite">
          {t('zolvi.voice.recording')}
        </Text>
        <Text variant="label" tone="muted">
          {t('zolvi.voice.elapsed', {
            elapsed: clockText(elapsed),
            limit: formatNumber(VOICE_LIMIT_MS / 60_000),
          })}
        </Text>
      </View>
      <VoiceWave metering={metering} />
      <ActionButtons
        leading={{
          label: t('zolvi.voice.cancel'),
          onPress: () => {
            coverLastPress();
            void note.cancel();
          },
        }}
        trailing={{ label: t('zolvi.voice.finish'), primary: true, onPress: () => void note.finish() }}
      />
    </View>
  );
};
