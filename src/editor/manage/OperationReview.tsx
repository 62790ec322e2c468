import { useMemo } from 'react';
import { View } from 'react-native';
import type { DateKey, ScheduleItem } from '@/core';
import { useCategories, useDays } from '@/data';
import type { CandidateOperation, CandidateTarget } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Badge, ErrorLine, Icon, SectionLabel, Text } from '@/ui';
import { repeatText } from '@/wording';
import { type DeletionPreview, deletionPreview, retargeted } from './deletionPreview';
import { PlanItemCard } from './PlanItemCard';
import { PlanReviewCheck } from './PlanReviewCheck';
import { PlanReviewGroup, planReviewLine } from './PlanReviewGroup';
import { ReminderEffectCard } from './ReminderEffectCard';
import { RepeatRange } from './RepeatRange';
import { alertsText, scopeText, storedWhenText } from './reviewTexts';

interface OperationReviewProps {
  operation: CandidateOperation;
  /** The schedule that is reviewed. */
  events: readonly ScheduleItem[];
  /** The first date of the list of occurrences. */
  date: DateKey;
  confirmed: boolean;
  disabled?: boolean;
  onConfirm: () => void;
  onChange: (operation: CandidateOperation) => void;
}

/** One deletion with what it takes along, and the tick that confirms it. */
export const OperationReview = (props: OperationReviewProps) => {
  const { operation, events, date, confirmed, disabled = false, onConfirm, onChange } = props;
  const preview = useMemo(() => deletionPreview(operation, events), [operation, events]);
  const { item, reminders, effects, error } = preview;
  const { target } = operation;
  const affected = reminders.filter(({ id }) => effects.some((effect) => effect.id === id));
  return (
    <PlanReviewGroup
      label={t('assistant.review.groupLabel', { kind: item?.itemType ?? 'event' })}
      action="Delete"
    >
      {item && target && (
        <PlanItemCard>
          <ItemFacts item={item} preview={preview} />
          {item.repeat.frequency !== 'none' && (
            <RepeatRange
              item={item}
              events={events}
              target={target}
              date={date}
              disabled={disabled}
              onChoose={(scope, key) => onChange(retargeted(operation, item, scope, key))}
            />
          )}
          <Text variant="label" tone="danger">
            {scopeText(target, item)}
          </Text>
          {item.itemType === 'event' && item.reminders.length > 0 && (
            <Text variant="bodySmall">{alertsText(item.reminders)}</Text>
          )}
          {affected.length === 0 && (
            <Text variant="bodySmall" tone="muted">
              {t('assistant.review.noLinkedReminders')}
            </Text>
          )}
          <LinkedDays item={item} reminders={reminders} scope={target.scope} />
          <PlanReviewCheck
            heading={t('assistant.review.check.heading', { action: 'delete' })}
            description={t('assistant.review.check.description', { kind: 'delete' })}
            label={t('assistant.review.check.label', { kind: 'delete' })}
            accessibilityLabel={t('assistant.review.a11y', { action: 'delete', title: item.title })}
            checked={confirmed}
            disabled={disabled || error !== ''}
            onPress={onConfirm}
          />
        </PlanItemCard>
      )}
      {item && target && effects.length > 0 && (
        <>
          <View style={planReviewLine}>
            <SectionLabel>{t('assistant.review.linkedReminders', { count: affected.length })}</SectionLabel>
          </View>
          {effects.map((effect) => (
            <ReminderEffectCard key={effect.id} effect={effect} event={item} scope={target.scope} />
          ))}
        </>
      )}
      {error !== '' && (
        <View style={planReviewLine}>
          <ErrorLine text={error} />
        </View>
      )}
    </PlanReviewGroup>
  );
};

/** What the item is, when it comes and where. */
const ItemFacts = ({ item, preview }: { item: ScheduleItem; preview: DeletionPreview }) => {
  const { timeFormat, zone: viewerZone } = usePreferences();
  const { categories, categoryColors, reminderColor } = useCategories();
  const { itemType, repeat, location, note } = item;
  const isLinked = Boolean(item.linkedEventId);
  const colors = itemType === 'reminder' ? reminderColor : categoryColors(item.categoryId, item.colorId);
  const category = categories.find(({ id }) => id === item.categoryId);
  const zone = item.timeZone || viewerZone;
  return (
    <>
      <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}>
        {isLinked && <Icon name="link-2" size={16} />}
        <Badge
          label={t('assistant.review.badge', { kind: itemType })}
          background={colors.background}
          color={colors.text}
        />
      </View>
      <Text variant="heading" userContent>
        {item.title}
      </Text>
      {isLinked && (
        <Text variant="bodySmall">
          {preview.event
            ? t('assistant.review.linkedFor', { title: preview.event.title })
            : t('assistant.review.linkedForUnknown')}
        </Text>
      )}
      <Text variant="bodySmall">{storedWhenText(item, preview.event, timeFormat)}</Text>
      <Text variant="caption" tone="muted">
        {isLinked
          ? t('assistant.review.followsLinkedZone', { zone })
          : t('assistant.review.repeatZone', {
              repeat: repeatText(repeat, item.date, item, timeFormat),
              zone,
            })}
      </Text>
      {location !== '' && (
        <Text variant="bodySmall" userContent>
          {location}
        </Text>
      )}
      {note !== undefined && note !== '' && (
        <Text variant="bodySmall" userContent numberOfLines={4}>
          {note}
        </Text>
      )}
      {category && <Badge label={category.name} background={colors.background} color={colors.text} />}
    </>
  );
};

interface LinkedDaysProps {
  item: ScheduleItem;
  reminders: readonly ScheduleItem[];
  scope: CandidateTarget['scope'];
}

/** Count days stay when their event goes. */
const LinkedDays = ({ item, reminders, scope }: LinkedDaysProps) => {
  const { days } = useDays();
  const ids = new Set([item, ...reminders].map(({ id }) => id));
  if (!days.some(({ linkedEventId }) => linkedEventId && ids.has(linkedEventId))) return null;
  return (
    <Text variant="bodySmall">
      {scope === 'series' ? t('assistant.review.tallywickKeptSeries') : t('assistant.review.tallywickKept')}
    </Text>
  );
};
