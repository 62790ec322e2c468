import type { ReactNode } from 'react';
import { Pressable, View } from 'react-native';
import type { Occurrence } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { iconSizes, minTouchTarget, spacing } from '@/theme';
import { Icon, PressableOpacity, Text, useLargeText, usePressFeedback } from '@/ui';
import { ItemLead } from './ItemLead';

interface ScheduleItemRowProps {
  event: Occurrence;
  meta: string;
  /** In place of the item's title. */
  title?: ReactNode;
  /** Below the meta line. */
  extra?: ReactNode;
  onPress: () => void;
  accessibilityLabel: string;
  /** Where the meta line is cut; large text would leave nothing of its time. */
  metaLines?: number;
  /** Where the line to the next row stands. */
  line?: 'top' | 'bottom' | 'none';
  /** In place of the item's mark. */
  lead?: ReactNode;
  /** A control of its own in place of the mark, beside the part that opens the item. */
  control?: ReactNode;
}

/** An occurrence in a list. */
export const ScheduleItemRow = ({
  event,
  meta,
  title,
  extra,
  onPress,
  accessibilityLabel,
  metaLines,
  line = 'bottom',
  lead,
  control,
}: ScheduleItemRowProps) => {
  const { colors } = usePreferences();
  const { pressed, ...handlers } = usePressFeedback();
  const isLarge = useLargeText();
  return (
    <View
      style={{
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.sm,
        borderColor: colors.line,
        borderTopWidth: line === 'top' ? 1 : 0,
        borderBottomWidth: line === 'bottom' ? 1 : 0,
        backgroundColor: pressed ? colors.accentSoft : undefined,
      }}
    >
      {control}
      <Pressable
        {...handlers}
        role="button"
        aria-label={accessibilityLabel}
        onPress={onPress}
        style={{
          flex: 1,
          minHeight: 64,
          flexDirection: 'row',
          alignItems: 'center',
          gap: spacing.sm,
          paddingVertical: spacing.sm,
        }}
      >
        {!control && (lead ?? <ItemLead event={event} />)}
        <View style={{ flex: 1, minWidth: 0 }}>
          {title ?? (
            <Text variant="itemTitle" tone={event.doneAt ? 'muted' : 'ink'} userContent>
              {event.title}
            </Text>
          )}
          <Text variant="bodySmall" tone="muted" numberOfLines={isLarge ? undefined : metaLines}>
            {meta}
          </Text>
          {extra}
        </View>
        <Icon name="chevron-right" size={iconSizes.sm} color={colors.muted} />
      </Pressable>
    </View>
  );
};

interface CompactRowProps {
  event: Occurrence;
  meta: string;
  onPress: () => void;
}

/** An occurrence in one line. */
export const ScheduleItemCompactRow = ({ event, meta, onPress }: CompactRowProps) => {
  const { colors } = usePreferences();
  return (
    <PressableOpacity
      role="button"
      aria-label={t('schedule.a11y.openWithMeta', { title: event.title, meta })}
      onPress={onPress}
      style={{ minHeight: minTouchTarget, flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}
    >
      <ItemLead event={event} />
      <Text variant="itemTitle" userContent numberOfLines={1} style={{ flex: 1, minWidth: 0 }}>
        {event.title}
      </Text>
      <Text variant="bodySmall" tone="muted" numberOfLines={1}>
        {meta}
      </Text>
      <Icon name="chevron-right" size={iconSizes.sm} color={colors.muted} />
    </PressableOpacity>
  );
};
