import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { TextButton } from '../buttons';
import { Text } from '../text';

const useCard = () => {
  const { colors } = usePreferences();
  return {
    gap: spacing.xs,
    padding: spacing.md,
    borderRadius: radii.card,
    borderWidth: 1,
    borderColor: colors.line,
    backgroundColor: colors.surface,
  };
};

const PRIVACY_SECTIONS = ['collect', 'who', 'where', 'delete'] as const;

/** What is collected, who sees it, where it is kept and how it is deleted. */
export const PrivacySummary = () => (
  <View style={{ ...useCard(), gap: spacing.md }}>
    {PRIVACY_SECTIONS.map((section) => (
      <View key={section} style={{ gap: spacing.xxs }}>
        <Text variant="itemTitle" role="heading">
          {t(`phoneAuth.privacy.${section}`)}
        </Text>
        <Text variant="bodySmall" tone="muted">
          {t(`phoneAuth.privacy.${section}Body`)}
        </Text>
      </View>
    ))}
  </View>
);

interface BulletCardProps {
  title: string;
  lines: readonly string[];
  footnote?: string;
  muted?: boolean;
}

export const BulletCard = ({ title, lines, footnote, muted = false }: BulletCardProps) => (
  <View style={useCard()}>
    <Text variant="itemTitle">{title}</Text>
    {lines.map((line) => (
      <Text key={line} variant="bodySmall" tone={muted ? 'muted' : 'ink'}>
        {`· ${line}`}
      </Text>
    ))}
    {footnote ? <Text variant="bodySmall">{footnote}</Text> : null}
  </View>
);

/** What a team's leader sees of a member, and what not. */
export const TeamVisibility = ({ leader }: { leader: string }) => (
  <View style={{ gap: spacing.sm }}>
    <BulletCard
      title={t('phoneAuth.join.canSee', { name: leader })}
      lines={[t('phoneAuth.join.canSeeCounts'), t('phoneAuth.join.canSeeCustomers')]}
    />
    <BulletCard
      title={t('phoneAuth.join.cannotSee', { name: leader })}
      lines={[t('phoneAuth.join.cannotSeeDetails'), t('phoneAuth.join.cannotSeeRecords')]}
    />
  </View>
);

export const TextLink = ({ children, onPress }: { children: string; onPress: () => void }) => (
  <TextButton onPress={onPress}>{children}</TextButton>
);
