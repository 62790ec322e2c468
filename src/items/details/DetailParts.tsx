import type { ReactNode } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { type ColorTriple, iconSizes, spacing } from '@/theme';
import { Badge, FieldLabel, Icon, type IconName, SoftPanel, Text } from '@/ui';
import type { OccurrencePresentation } from '@/wording';
import { LinkedText } from './LinkedText';

/** An icon with the column of texts beside it. */
export const DetailLine = ({ icon, children }: { icon: IconName; children: ReactNode }) => (
  <View style={{ flexDirection: 'row', gap: spacing.sm, marginBottom: spacing.lg }}>
    <Icon name={icon} size={iconSizes.lg} />
    {children}
  </View>
);

interface DetailRowProps {
  icon: IconName;
  title: string;
  value?: string;
}

/** One fact of a details sheet. */
export const DetailRow = ({ icon, title, value }: DetailRowProps) => (
  <DetailLine icon={icon}>
    <View style={{ flex: 1, minWidth: 0 }}>
      <Text variant="body">{title}</Text>
      {value ? (
        <Text variant="bodySmall" tone="muted">
          {value}
        </Text>
      ) : null}
    </View>
  </DetailLine>
);

interface DetailHeadingProps {
  label: string;
  title: string;
  tone: ColorTriple;
  when: OccurrencePresentation;
}

/** What an item is called and when it is. */
export const DetailHeading = ({ label, title, tone, when }: DetailHeadingProps) => (
  <View style={{ gap: spacing.sm, marginBottom: spacing.lg }}>
    <Badge label={label} background={tone.background} color={tone.text} />
    <Text variant="title" userContent>
      {title}
    </Text>
    <SoftPanel style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}>
      <Icon name="calendar" size={iconSizes.lg} />
      <View style={{ flex: 1, minWidth: 0 }}>
        <Text variant="itemTitle">{when.primary}</Text>
        <Text variant="bodySmall" tone="muted">
          {when.secondary}
        </Text>
      </View>
    </SoftPanel>
    {when.original !== undefined && (
      <Text variant="bodySmall" tone="muted">
        {t('schedule.details.original', { when: when.original })}
      </Text>
    )}
  </View>
);

export const DetailNote = ({ note }: { note: string | undefined }) =>
  note ? (
    <View style={{ gap: spacing.xxs }}>
      <FieldLabel>{t('schedule.details.noteLabel')}</FieldLabel>
      <LinkedText text={note} variant="body" selectable userContent />
    </View>
  ) : null;
