import { useRouter } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { t } from '@/i18n';
import { minTouchTarget, pageGutter, spacing, typeScale } from '@/theme';
import { Button } from '@/ui';

/** How far the entry reaches up from a page's lower edge, at a size of text. */
export const askZolviTop = (fontScale: number): number =>
  spacing.md + Math.max(minTouchTarget, 2 * spacing.sm + typeScale.compact.button.lineHeight * fontScale);

/** What a page leaves free at its end, so that the entry covers none of its last rows. */
export const askZolviRoom = 96;

/** Opens the assistant; floats above what the page shows and leaves the touches beside it alone. */
export const AskZolviEntry = () => {
  const router = useRouter();
  return (
    <View pointerEvents="box-none" style={StyleSheet.absoluteFill}>
      <View style={{ position: 'absolute', right: pageGutter, bottom: spacing.md }}>
        <Button icon="message-circle" onPress={() => router.navigate('/zolvi')}>
          {t('zolvi.open')}
        </Button>
      </View>
    </View>
  );
};
