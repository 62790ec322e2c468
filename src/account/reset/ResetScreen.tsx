import { ActivityIndicator, Text, View } from 'react-native';
import { t } from '@/i18n';
import { lightPalette, minTouchTarget, radii, spacing, typeScale } from '@/theme';
import { PressableOpacity } from '@/ui';

export type ResetPhase = 'checking' | 'idle' | 'resetting' | 'failed' | 'check-failed';

interface ResetScreenProps {
  phase: Exclude<ResetPhase, 'idle'>;
  setPhase: (phase: ResetPhase) => void;
}

const { canvas, ink, accent, onAccent } = lightPalette;

const textKeys = {
  checking: undefined,
  resetting: 'me.reset.working',
  failed: 'me.reset.failed',
  'check-failed': 'me.reset.checkFailed',
} as const;

/** Stands in place of the whole app, outside its preferences: colours and texts are drawn directly. */
export const ResetScreen = ({ phase, setPhase }: ResetScreenProps) => {
  const textKey = textKeys[phase];
  const failed = phase === 'failed' || phase === 'check-failed';
  return (
    <View
      style={{
        flex: 1,
        alignItems: 'center',
        justifyContent: 'center',
        gap: spacing.lg,
        padding: spacing.xl,
        backgroundColor: canvas,
      }}
    >
      {!failed && <ActivityIndicator color={ink} />}
      {textKey && (
        <Text role="alert" style={[typeScale.compact.body, { color: ink, textAlign: 'center' }]}>
          {t(textKey)}
        </Text>
      )}
      {failed && (
        <PressableOpacity
          role="button"
          onPress={() => setPhase(phase === 'failed' ? 'resetting' : 'checking')}
          style={{
            minHeight: minTouchTarget,
            justifyContent: 'center',
            paddingHorizontal: spacing.xl,
            borderRadius: radii.pill,
            backgroundColor: accent,
          }}
        >
          <Text style={[typeScale.compact.button, { color: onAccent }]}>{t('common.retry')}</Text>
        </PressableOpacity>
      )}
    </View>
  );
};
