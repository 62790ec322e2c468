import { View } from 'react-native';
import { dateLabel, t } from '@/i18n';
import { DetailRow } from '@/items';
import { usePreferences } from '@/preferences';
import { categoryColorPresets, spacing } from '@/theme';
import { Badge, Text } from '@/ui';
import type { CardOf } from '../../presentation/replyTypes';
import { dayCountOf } from '../cards/cardWhen';
import { DAY_BADGE } from '../cards/resultCardTexts';
import { useReplyToday } from '../ReplyToday';

interface DetailsCategoryProps {
  label: string;
  background: string;
  color: string;
}

/** Says what the details below are of. */
export const DetailsCategory = (props: DetailsCategoryProps) => <Badge {...props} />;

/** All about a count day of a reply. */
export const DayDetails = ({ day }: { day: CardOf<'day'>['value'] }) => {
  const { dark } = usePreferences();
  const { background, text } = categoryColorPresets.sage[dark ? 'dark' : 'light'];
  const { date, value, label } = dayCountOf(day, useReplyToday());
  return (
    <View>
      <View style={{ gap: spacing.sm, marginBottom: spacing.lg }}>
        <DetailsCategory label={DAY_BADGE} background={background} color={text} />
        <Text variant="title" userContent>
          {day.title}
        </Text>
      </View>
      <DetailRow
        icon="calendar"
        title={t('ask.details.date')}
        value={dateLabel(date, { weekday: 'long', month: 'long', day: 'numeric', year: 'numeric' })}
      />
      <DetailRow
        icon="clock"
        title={t(day.count === 'to' ? 'ask.details.countingDown' : 'ask.details.countingUp')}
        value={t('ask.details.dayCount', { value, label })}
      />
      {day.note !== '' && <DetailRow icon="file-text" title={t('ask.details.note')} value={day.note} />}
    </View>
  );
};
