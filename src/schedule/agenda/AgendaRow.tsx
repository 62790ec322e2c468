import { View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import type { Occurrence } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { motion, reduceMotionFor, useSystemReducedMotion } from '@/ui';
import { ScheduleItemCompactRow, ScheduleItemRow, useReminderParent } from '../rows';
import { agendaMeta, browseTiming } from '../wording';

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

export const AgendaRow = ({ event, onPress }: AgendaRowProps) => {
  const { zone, timeFormat } = usePreferences();
  const meta = agendaMeta(event, zone, timeFormat, useReminderParent(event));
  return (
    <ScheduleItemRow
      event={event}
      meta={meta}
      onPress={onPress}
      accessibilityLabel={t('common.a11yJoin', { first: event.title, second: meta })}
    />
  );
};

interface HighlightedRowProps extends AgendaRowProps {
  highlighted: boolean;
}

export const HighlightedRow = ({ highlighted, ...row }: HighlightedRowProps) => (
  <View>
    {highlighted && <AgendaHighlight />}
    <AgendaRow {...row} />
  </View>
);

export const AgendaCompactRow = ({ event, onPress }: AgendaRowProps) => {
  const { zone, timeFormat } = usePreferences();
  const { progress, range } = browseTiming(event, zone, timeFormat);
  return <ScheduleItemCompactRow event={event} meta={progress ?? range} onPress={onPress} />;
};
