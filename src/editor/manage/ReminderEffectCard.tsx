import { View } from 'react-native';
import { type EditScope, formatMinute, type ScheduleItem } from '@/core';
import { useCategories } from '@/data';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Badge, Icon, Text } from '@/ui';
import type { LinkedReminderEffect } from './operationTargets';
import { PlanItemCard } from './PlanItemCard';
import { reminderWhenText, reviewDate } from './reviewTexts';

interface ReminderEffectCardProps {
  effect: LinkedReminderEffect;
  event: ScheduleItem;
  scope: EditScope;
}

/** What a deletion does to one reminder of its event. */
export const ReminderEffectCard = ({ effect, event, scope }: ReminderEffectCardProps) => {
  const { timeFormat, zone } = usePreferences();
  const { categoryColors, reminderColor } = useCategories();
  const { before, after } = effect;
  const shown = after ?? before;
  if (!shown) return null;
  const momentText = ({ date, startMinute }: ScheduleItem): string =>
    t('assistant.review.reminderMoment', {
      date: reviewDate(date),
      time: formatMinute(startMinute, timeFormat),
    });
  const isMoved = before && after && (before.date !== after.date || before.startMinute !== after.startMinute);
  return (
    <PlanItemCard style={{ backgroundColor: categoryColors(event.categoryId, event.colorId).background }}>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}>
        <Icon name="link-2" size={16} />
        <Badge
          label={t('assistant.review.badge', { kind: 'reminder' })}
          background={reminderColor.background}
          color={reminderColor.text}
        />
        <View style={{ flex: 1 }} />
        <Text variant="caption" tone="danger">
          {t('assistant.review.linkedAction', { action: 'delete' })}
        </Text>
      </View>
      <Text variant="itemTitle" userContent>
        {shown.title}
      </Text>
      <Text variant="bodySmall">{t('assistant.review.reminderFor', { title: event.title })}</Text>
      <Text variant="bodySmall">{reminderWhenText(shown, timeFormat)}</Text>
      <Text variant="caption">
        {t('assistant.review.reminderScope', { scope, zone: shown.timeZone || zone })}
      </Text>
      {isMoved && (
        <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.xs }}>
          <Text variant="bodySmall" style={{ textDecorationLine: 'line-through' }}>
            {momentText(before)}
          </Text>
          <Icon name="arrow-right" size={16} />
          <Text variant="bodySmall">{momentText(after)}</Text>
        </View>
      )}
      <Text variant="bodySmall">
        {t('assistant.review.reminderEffect', { change: after ? 'follows' : 'removed', scope })}
      </Text>
    </PlanItemCard>
  );
};
