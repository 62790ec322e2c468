import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { categoryColorPresets, radii } from '@/theme';
import { Text } from '@/ui';
import type { AgendaAxis, BarSegment } from '../../presentation/agenda/agendaAxis';
import type { FreeSegment } from '../../presentation/freeTime';
import { clock } from '../../presentation/wording';

const BAR_HEIGHT = 8;

interface DayBarProps {
  segments: readonly (BarSegment | FreeSegment)[];
}

/** Where the time of a day is taken, and where it would be. */
export const DayBar = ({ segments }: DayBarProps) => {
  const { colors, dark } = usePreferences();
  const { background, edge } = categoryColorPresets.sage[dark ? 'dark' : 'light'];
  const fills = { busy: colors.line, proposed: background, suggested: background, free: edge };
  return (
    <View
      aria-hidden
      style={{
        height: BAR_HEIGHT,
        flexDirection: 'row',
        gap: 2,
        borderRadius: radii.pill,
        overflow: 'hidden',
      }}
    >
      {segments.map(({ kind, start, end }) => (
        <View key={start} style={{ flexGrow: end - start, flexBasis: 0, backgroundColor: fills[kind] }} />
      ))}
    </View>
  );
};

/** The clock times over the bars. */
export const AxisLabels = ({ axis: { end, labels } }: { axis: AgendaAxis }) => {
  const { timeFormat } = usePreferences();
  const isSpread = labels.at(-1) === end;
  return (
    <View aria-hidden style={{ flexDirection: 'row', justifyContent: 'space-between' }}>
      {labels.map((minute, index) => (
        <View
          key={minute}
          style={
            !isSpread && {
              flexDirection: 'row',
              flexGrow: (labels[index + 1] ?? end) - minute,
              flexBasis: 0,
            }
          }
        >
          {/* The last one may stand shortly before the end. */}
          <Text variant="caption" tone="muted" style={{ flexShrink: 0 }}>
            {clock(minute, timeFormat)}
          </Text>
        </View>
      ))}
    </View>
  );
};
