import { memo } from 'react';
import { type LayoutChangeEvent, View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import type { Occurrence } from '@/core';
import { t } from '@/i18n';
import { ScheduleItemCompactRow, ScheduleItemRow, useReminderParent } from '@/items';
import { usePreferences } from '@/preferences';
import { pageGutter } from '@/theme';
import { motion, reduceMotionFor, useSystemReducedMotion } from '@/ui';
import { agendaMeta, browseTiming } from '@/wording';

const REACH = 8;
const RADIUS = 12;

/** The ground behind a row that was asked for or just changed. */
export const AgendaHighlight = () => {
  const { colors } = usePreferences();
  const reduceMotion = reduceMotionFor(useSystemReducedMotion());
  return (
    <Animated.View
      pointerEvents="none"
      entering={FadeIn.duration(motion.appear).reduceMotion(reduceMotion)}
      exiting={FadeOut.duration(motion.exit.duration).reduceMotion(reduceMotion)}
      style={{
        position: 'absolute',
        top: 0,
        bottom: 0,
        start: -REACH,
        end: -REACH,
        borderRadius: RADIUS,
        backgroundColor: colors.accentSoft,
      }}
    />
  );
};

interface AgendaRowProps {
  event: Occurrence;
  onPress: () => void;
}

const Row = memo(({ event, parent, onPress }: AgendaRowProps & { parent?: Occurrence }) => {
  const { zone, timeFormat } = usePreferences();
  const meta = agendaMeta(event, zone, timeFormat, parent);
  return (
    <ScheduleItemRow
      event={event}
      meta={meta}
      onPress={onPress}
      accessibilityLabel={t('common.a11yJoin', { first: event.title, second: meta })}
    />
  );
});

const LinkedRow = (props: AgendaRowProps) => <Row {...props} parent={useReminderParent(props.event)} />;

/** Only a linked reminder's row needs the whole schedule, and looks for its event after each change. */
export const AgendaRow = (props: AgendaRowProps) =>
  props.event.linkedEventId ? <LinkedRow {...props} /> : <Row {...props} />;

interface HighlightedRowProps extends AgendaRowProps {
  highlighted: boolean;
}

export const HighlightedRow = ({ highlighted, ...row }: HighlightedRowProps) => (
  <View>
    {highlighted && <AgendaHighlight />}
    <AgendaRow {...row} />
  </View>
);

interface TimedRowProps {
  event: Occurrence;
  highlighted: boolean;
  onOpen: (event: Occurrence) => void;
  onPlace: (event: Occurrence, layout: LayoutChangeEvent) => void;
}

/** A row of the day's hours; it stays as it is while the list around it changes. */
export const TimedRow = memo(({ event, highlighted, onOpen, onPlace }: TimedRowProps) => (
  <View onLayout={(layout) => onPlace(event, layout)} style={{ marginHorizontal: pageGutter }}>
    <HighlightedRow event={event} highlighted={highlighted} onPress={() => onOpen(event)} />
  </View>
));

export const AgendaCompactRow = ({ event, onPress }: AgendaRowProps) => {
  const { zone, timeFormat } = usePreferences();
  const { progress, range } = browseTiming(event, zone, timeFormat);
  return <ScheduleItemCompactRow event={event} meta={progress ?? range} onPress={onPress} />;
};
