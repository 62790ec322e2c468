import { View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Badge, Text } from '@/ui';
import { durationText } from '@/wording';
import type { BlockOf } from '../../presentation/replyTypes';
import { shortDate, timeRange } from '../../presentation/wording';
import { ConflictSummary } from '../conflicts/ConflictSummary';
import { ReplyCard } from '../ReplyCard';

/** The one time that the assistant suggests. */
export const SuggestedBlock = ({ block }: { block: BlockOf<'suggested'> }) => {
  const { timeFormat } = usePreferences();
  const { slot, reason, conflicts } = block;
  return (
    <ReplyCard style={{ gap: 6 }}>
      <Badge label={t('ask.suggested.badge')} />
      <View style={{ paddingTop: spacing.xxs }}>
        <Text variant="heading">{timeRange(slot.start, slot.end, timeFormat)}</Text>
      </View>
      <Text variant="body">
        {t('ask.suggested.when', {
          date: shortDate(slot.date),
          duration: durationText(slot.end - slot.start),
        })}
      </Text>
      {reason !== '' && (
        <Text variant="bodySmall" tone="muted">
          {reason}
        </Text>
      )}
      <ConflictSummary conflicts={conflicts} />
    </ReplyCard>
  );
};
