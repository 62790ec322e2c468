import { ScrollView, View } from 'react-native';
import type { DateKey, MatterDay, Occurrence } from '@/core';
import { useCategories } from '@/data';
import { t } from '@/i18n';
import { leavesSideSwipes } from '@/platform/sideSwipes';
import { usePreferences } from '@/preferences';
import { maxTextGrowth } from '@/theme';
import { outOfReach, PRESSED_CARD_OPACITY, PressableOpacity, Text } from '@/ui';
import { ScheduleDayMarker } from '../agenda/ScheduleDayMarker';
import type { AllDayEntry } from './allDayEntries';
import { FocusRing } from './FocusRing';
import { TimelineTrack, type TrackFrame } from './TimelineTrack';

const CHIP_RADIUS = 8;

interface ChipProps {
  event: Occurrence;
  ringed: boolean;
  onPress: () => void;
}

const EventChip = ({ event, ringed, onPress }: ChipProps) => {
  const { colors } = usePreferences();
  const { categoryColors } = useCategories();
  const { background, text } = categoryColors(event.categoryId, event.colorId);
  return (
    <PressableOpacity
      role="button"
      aria-label={t('schedule.timeline.allDayItemA11y', { title: event.title })}
      pressedOpacity={PRESSED_CARD_OPACITY}
      hitSlop={{ top: 12, bottom: 12, left: 2, right: 2 }}
      onPress={onPress}
      style={{
        minHeight: 24,
        paddingHorizontal: 6,
        paddingVertical: 3,
        borderRadius: CHIP_RADIUS,
        backgroundColor: background,
      }}
    >
      <Text
        userContent
        numberOfLines={1}
        maxFontSizeMultiplier={maxTextGrowth.line}
        style={{ fontSize: 13, lineHeight: 18, color: text }}
      >
        {event.title}
      </Text>
      {ringed && <FocusRing color={colors.ink} radius={CHIP_RADIUS} />}
    </PressableOpacity>
  );
};

interface ToggleProps {
  expanded: boolean;
  /** How many entries are folded away. */
  more: number;
  onPress: () => void;
}

const Toggle = ({ expanded, more, onPress }: ToggleProps) => {
  const { colors } = usePreferences();
  return (
    <PressableOpacity
      role="button"
      aria-expanded={expanded}
      aria-label={
        expanded ? t('schedule.timeline.allDayFewer') : t('schedule.timeline.allDayMore', { count: more })
      }
      hitSlop={{ top: 12, bottom: 12, left: 8, right: 8 }}
      onPress={onPress}
      style={{
        minHeight: 24,
        alignSelf: 'flex-start',
        justifyContent: 'center',
        paddingHorizontal: 6,
        borderRadius: CHIP_RADIUS,
        backgroundColor: colors.accentSoft,
      }}
    >
      <Text
        tone="muted"
        numberOfLines={1}
        maxFontSizeMultiplier={maxTextGrowth.line}
        style={{ fontSize: 13, lineHeight: 18, fontWeight: '600' }}
      >
        {expanded
          ? t('schedule.timeline.allDayLess')
          : t('schedule.timeline.allDayMoreCount', { count: more })}
      </Text>
    </PressableOpacity>
  );
};

interface AllDayRowProps {
  frame: TrackFrame;
  startInset: number;
  /** The entries of every column's date. */
  columns: readonly { date: DateKey; visible: boolean; entries: readonly AllDayEntry[] }[];
  expanded: boolean;
  onToggle: () => void;
  isRinged: (event: Occurrence) => boolean;
  onDay: (day: MatterDay) => void;
  onOpen: (event: Occurrence) => void;
}

/** The days' all-day entries: one each with the number of the others, or all of them. */
export const AllDayRow = (props: AllDayRowProps) => {
  const { frame, startInset, columns, expanded, onToggle, isRinged, onDay, onOpen } = props;
  const chip = (entry: AllDayEntry) =>
    entry.kind === 'day' ? (
      <ScheduleDayMarker key={entry.day.id} day={entry.day} compact onPress={() => onDay(entry.day)} />
    ) : (
      <EventChip
        key={entry.event.occurrenceId}
        event={entry.event}
        ringed={isRinged(entry.event)}
        onPress={() => onOpen(entry.event)}
      />
    );
  return (
    // However many there are, the hours below them stay in sight. One tree for both, or the toggle would lose the keyboard.
    <ScrollView
      showsVerticalScrollIndicator={false}
      style={{ flexGrow: 0, flexShrink: 0, maxHeight: '50%' }}
      contentContainerStyle={leavesSideSwipes}
    >
      <View style={{ flexDirection: 'row', paddingBottom: 6 }}>
        <Text
          tone="muted"
          maxFontSizeMultiplier={maxTextGrowth.line}
          style={{ width: startInset, paddingTop: 4, fontSize: 13, lineHeight: 18, textAlign: 'center' }}
        >
          {t('schedule.timeline.allDayLabel')}
        </Text>
        <TimelineTrack frame={frame} row="all-day">
          {columns.map(({ date, visible, entries }) => {
            const [first, ...others] = entries;
            const folds = others.length > 0;
            const toggle = folds && (
              <Toggle key="toggle" expanded={expanded} more={others.length} onPress={onToggle} />
            );
            const isFolded = folds && !expanded;
            return (
              <View
                key={date}
                {...(visible ? null : outOfReach)}
                style={{
                  width: frame.columnWidth,
                  paddingHorizontal: 2,
                  gap: 3,
                  flexDirection: isFolded ? 'row' : 'column',
                }}
              >
                {isFolded
                  ? first && <View style={{ flex: 1, minWidth: 0 }}>{chip(first)}</View>
                  : entries.map(chip)}
                {toggle}
              </View>
            );
          })}
        </TimelineTrack>
      </View>
    </ScrollView>
  );
};
