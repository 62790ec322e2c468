import { useState } from 'react';
import { View } from 'react-native';
import type { SyncDay } from '@/data/schemas';
import { DayArtwork, decorationLabels, iconLabel } from '@/dayArt';
import { t } from '@/i18n';
import { radii, spacing } from '@/theme';
import { Text } from '@/ui';
import { useReplyToday } from '../../blocks/ReplyToday';
import { reviewFieldLabel } from './changedFields';
import { fieldValue, type ReviewContext } from './fieldValue';
import { LabelledValue } from './LabelledValue';
import { UNIT_LABELS } from './unitLabels';

const ARTWORK_HEIGHT = 280;
const SHOWN_FIELDS = ['targetDate', 'repeat', 'icon', 'unit', 'decoration', 'linkedEventId'];

function shownValue(day: SyncDay, field: string, context: ReviewContext): string {
  if (field === 'decoration') return decorationLabels[day.decoration ?? 'none'];
  if (field === 'icon') return day.icon ? iconLabel(day.icon) : t('ask.review.value.none');
  if (field === 'unit') return t(UNIT_LABELS[day.unit ?? 'days']);
  return fieldValue(day, field, context);
}

/** A new count day as it will look. */
export const CreatedDay = ({ day, context }: { day: SyncDay; context: ReviewContext }) => {
  const today = useReplyToday();
  const [width, setWidth] = useState(0);
  return (
    <View style={{ gap: spacing.sm }} onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}>
      {width > 0 && (
        <View style={{ borderRadius: radii.card, overflow: 'hidden' }}>
          <DayArtwork day={{ ...day, photoUri: null }} today={today} width={width} height={ARTWORK_HEIGHT} />
        </View>
      )}
      {SHOWN_FIELDS.map((field) => (
        <LabelledValue key={field} label={reviewFieldLabel(field)} value={shownValue(day, field, context)} />
      ))}
      {day.note !== '' && (
        <Text variant="body" userContent>
          {day.note}
        </Text>
      )}
    </View>
  );
};
