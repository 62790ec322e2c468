/*
 * Lists the remembered notes with their dates and offers deletion of one or of all. Nothing is
 * deleted here: a press hands a description of the deletion to `onDelete`, and the caller decides
 * what follows. Dates are worked out in the user's preferred time zone.
 */
import { View } from 'react-native';
import { zonedClock } from '@/core';
import { ASSISTANT_MEMORY_LIMITS, type AssistantMemoryItem, type AssistantMemoryState } from '@/data/schemas';
import { formatDate, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, spacing } from '@/theme';
import { IconButton, PressableOpacity, SectionLabel, Text, useToday } from '@/ui';
import type { MemoryDeletion } from './DeleteMemorySheet';

/**
 * `as const` keeps the literal types, which date format options require in place of plain strings.
 */
const DAY = { month: 'short', day: 'numeric' } as const;

/** "12月8日", with its year unless that is the current one. */
function noteDate({ updatedAt }: AssistantMemoryItem, today: string, timeZone: string): string {
  const instant = Date.parse(updatedAt);
  // The year is taken in the user's zone, not in UTC: a note updated at 2025-12-31T20:00Z already
  // belongs to 2026 in Asia/Shanghai. Both dates start with a four-digit year, so comparing those
  // characters is enough.
  const isThisYear = zonedClock(instant, timeZone).date.slice(0, 4) === today.slice(0, 4);
  // Spreading `false` adds nothing, so `year` is present just for notes of another year.
  return formatDate(instant, { ...DAY, timeZone, ...(!isThisYear && { year: 'numeric' }) });
}

interface RememberedNotesProps {
  memory: AssistantMemoryState;
  /**
   * Receives `{ item }` from a note's own button and `{ count }` from the button that clears all.
   */
  onDelete: (deletion: MemoryDeletion) => void;
}

/** What is remembered, each to be forgotten on its own or all at once. */
export const RememberedNotes = ({ memory, onDelete }: RememberedNotesProps) => {
  const { zone, colors } = usePreferences();
  // Uses the same zone as the note dates; otherwise the comparison of years could go wrong around
  // New Year.
  const today = useToday(zone);
  // Switching the memory off only mutes the colour of the notes; they stay listed and can still be
  // deleted.
  const { items, enabled } = memory;
  // Zero swaps the counter and the clear button for the empty text. Above zero it also goes along
  // with a request to clear all, where the confirming sentence names it.
  const count = items.length;
  return (
    <View style={{ gap: spacing.xs }}>
      <View style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
        <SectionLabel>{t('assistant.memory.remembered')}</SectionLabel>
        {count > 0 && (
          <Text variant="caption" tone="muted">
            {t('assistant.memory.count', { count, limit: ASSISTANT_MEMORY_LIMITS.items })}
          </Text>
        )}
      </View>
      {count === 0 && (
        <Text variant="body" tone="muted">
          {t('assistant.memory.empty')}
        </Text>
      )}
      {items.map((item, index) => (
        <View
          key={item.id}
          style={{
            flexDirection: 'row',
            alignItems: 'center',
            gap: spacing.xs,
            paddingVertical: spacing.xs,
            borderTopWidth: index > 0 ? 1 : 0,
            borderTopColor: colors.line,
          }}
        >
          <View style={{ flex: 1, minWidth: 0 }}>
            <Text variant="body" tone={enabled ? undefined : 'muted'} userContent>
              {item.text}
            </Text>
            <Text variant="bodySmall" tone="muted">
              {noteDate(item, today, zone)}
            </Text>
          </View>
          <IconButton
            name="trash-2"
            label={t('assistant.memory.deleteA11y', { text: item.text })}
            onPress={() => onDelete({ item })}
          />
        </View>
      ))}
      {count > 0 && (
        <PressableOpacity
          role="button"
          onPress={() => onDelete({ count })}
          style={{ minHeight: minTouchTarget, justifyContent: 'center', alignSelf: 'flex-start' }}
        >
          <Text variant="label" tone="danger">
            {t('assistant.memory.clearAll')}
          </Text>
        </PressableOpacity>
      )}
    </View>
  );
};
