import { View } from 'react-native';
import { t } from '@/i18n';
import { PressableOpacity, Text } from '@/ui';
import { type LegalPiece, legalPieces } from './flowSteps';
import { openWebPage } from './openWebPage';

/** What a sign-up agrees to, with links to both texts. */
export const LegalLine = ({ onOpenFailed }: { onOpenFailed: () => void }) => {
  const pieces = legalPieces((links) => t('account.email.legal', links));

  const open = async (page: string) => {
    if (!(await openWebPage(page))) onOpenFailed();
  };

  const piece = (content: LegalPiece) => {
    if ('text' in content) {
      return (
        <Text key={content.text} variant="caption" tone="muted">
          {content.text}
        </Text>
      );
    }
    const { page } = content;
    return (
      <PressableOpacity
        key={page}
        role="link"
        onPress={() => open(page)}
        style={{ minHeight: 44, justifyContent: 'center' }}
      >
        <Text variant="caption" style={{ fontWeight: '700' }}>
          {t(`account.email.legal.${page}`)}
        </Text>
      </PressableOpacity>
    );
  };

  return (
    <View
      style={{
        flexDirection: 'row',
        flexWrap: 'wrap',
        alignItems: 'center',
        justifyContent: 'center',
      }}
    >
      {pieces.map(piece)}
    </View>
  );
};
