import { useState } from 'react';
import { View } from 'react-native';
import type { B2Card, B2Conflict } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget } from '@/theme';
import { Icon, innerPress, PressableOpacity, SheetPresence } from '@/ui';
import type { AgendaConflictPair } from '../../presentation/agenda/agendaRow';
import { ConflictLine, ConflictNote } from './ConflictNote';
import { ConflictSheet } from './ConflictSheet';

interface ConflictSummaryProps {
  conflicts: readonly B2Conflict[];
  /** What each of the conflicts overlaps, in the same order. */
  pairs?: readonly AgendaConflictPair[];
  warning?: boolean;
  /** How many items overlap one another. */
  eventCount?: number;
  /** A free stretch follows, which may come as near as the line's text allows. */
  beforeFree?: boolean;
}

const FIRST_HEIGHT = 20;
/** The touch area without its edges: what the text leaves of it may be taken back. */
const ROOM = minTouchTarget - 8;

/** The title under which the first conflict is told. */
const titleOf = (card: B2Card | undefined, conflict: B2Conflict): string =>
  card?.kind === 'event' ? card.value.title : conflict.title;

/** One line about what overlaps, which opens the list of it. */
export const ConflictSummary = ({
  conflicts,
  pairs,
  warning = true,
  eventCount,
  beforeFree = false,
}: ConflictSummaryProps) => {
  const { colors } = usePreferences();
  const [height, setHeight] = useState(FIRST_HEIGHT);
  const [open, setOpen] = useState(false);
  const [first] = conflicts;
  if (!first) return null;
  const count = conflicts.length;
  const isNote = count === 1 && eventCount === undefined;
  return (
    <>
      <PressableOpacity
        role="button"
        aria-label={
          eventCount === undefined
            ? t('ask.overlap.countDetailsA11y', { count })
            : t('ask.overlap.eventsDetailsA11y', { count: eventCount })
        }
        onPress={innerPress(() => setOpen(true))}
        style={{
          minHeight: minTouchTarget,
          paddingTop: 4,
          marginBottom: beforeFree ? -Math.max(0, ROOM - height) : 0,
        }}
      >
        <View onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}>
          {isNote ? (
            <ConflictNote
              conflict={{ ...first, title: titleOf(pairs?.[0]?.with, first) }}
              warning={warning}
            />
          ) : (
            <ConflictLine
              warning={warning}
              text={
                eventCount === undefined
                  ? t('ask.overlap.countDetails', { count })
                  : t('ask.overlap.eventsDetails', { count: eventCount })
              }
            >
              <Icon name="chevron-right" size={14} color={colors.muted} />
            </ConflictLine>
          )}
        </View>
      </PressableOpacity>
      <SheetPresence value={open}>
        {() => (
          <ConflictSheet
            entries={pairs ?? conflicts.map((conflict) => ({ conflict }))}
            onClose={() => setOpen(false)}
          />
        )}
      </SheetPresence>
    </>
  );
};
