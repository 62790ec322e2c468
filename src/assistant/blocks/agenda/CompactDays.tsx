import { useState } from 'react';
import { View } from 'react-native';
import type { DateKey } from '@/core';
import type { B2Slot } from '@/data/schemas';
import { iconSizes, spacing } from '@/theme';
import { useLargeText } from '@/ui';
import { agendaAxis } from '../../presentation/agenda/agendaAxis';
import { rangeTitle } from '../../presentation/agenda/agendaLabels';
import type { AgendaView } from '../../presentation/agenda/agendaView';
import type { BlockOf } from '../../presentation/replyTypes';
import { useTopLine } from '../ReplyCard';
import { AgendaHeading } from './AgendaHeading';
import { AgendaList, type AgendaListProps } from './AgendaList';
import { CompactDay, DATE_WIDTH, hasItems } from './CompactDay';
import { AxisLabels } from './DayBar';

interface CompactDaysProps extends Omit<AgendaListProps, 'rows'> {
  view: AgendaView;
  block: BlockOf<'agenda'>;
  slots: readonly B2Slot[];
}

/** Several days on one time axis; each opens to its list. */
export const CompactDays = ({ view, block, slots, ...list }: CompactDaysProps) => {
  const isLarge = useLargeText();
  const topLine = useTopLine();
  const [expanded, setExpanded] = useState<ReadonlySet<DateKey>>(() => new Set(block.focus));
  const { days, counts } = view;
  const [first, last] = [days[0]?.date ?? '', days.at(-1)?.date ?? ''];
  const axis = agendaAxis(
    days.map(({ rows }) => rows),
    slots,
    block.range,
    isLarge,
  );
  const toggle = (date: DateKey): void => {
    const next = new Set(expanded);
    if (!next.delete(date)) next.add(date);
    setExpanded(next);
  };
  return (
    <>
      <AgendaHeading title={rangeTitle(first, last)} counts={counts} stacked={isLarge} />
      <View style={{ flexDirection: 'row', gap: spacing.sm, marginBottom: spacing.xxs }}>
        {!isLarge && <View style={{ width: DATE_WIDTH }} />}
        <View style={{ flex: 1 }}>
          <AxisLabels axis={axis} />
        </View>
        {!isLarge && <View style={{ width: iconSizes.sm }} />}
      </View>
      {days.map((day, index) => {
        const isExpanded = expanded.has(day.date) && hasItems(day);
        return (
          <View key={day.date} style={index > 0 && topLine}>
            <CompactDay
              day={day}
              axis={axis}
              slots={slots}
              expanded={isExpanded}
              onToggle={() => toggle(day.date)}
            />
            {isExpanded && (
              <View style={{ paddingBottom: spacing.xs }}>
                <AgendaList rows={day.rows} {...list} />
              </View>
            )}
          </View>
        );
      })}
    </>
  );
};
