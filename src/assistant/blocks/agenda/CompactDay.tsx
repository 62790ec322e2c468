import { View } from 'react-native';
import type { B2Slot } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { iconSizes, minTouchTarget, spacing } from '@/theme';
import { Icon, PressableOpacity, Text, useLargeText } from '@/ui';
import { type AgendaAxis, agendaBar } from '../../presentation/agenda/agendaAxis';
import type { AgendaCounts } from '../../presentation/agenda/agendaCount';
import { compactDate, compactLabel } from '../../presentation/agenda/agendaLabels';
import type { AgendaView } from '../../presentation/agenda/agendaView';
import { DayBar } from './DayBar';

export const DATE_WIDTH = 72;

type AgendaDay = AgendaView['days'][number];

export const hasItems = ({ rows }: AgendaDay): boolean => rows.some(({ kind }) => kind === 'item');

function dayCountText({ items, open }: AgendaCounts): string {
  if (items > 0) return t('ask.agenda.items', { count: items });
  return open > 0 ? t('ask.agenda.newNotSaved', { count: open }) : t('ask.agenda.noItems');
}

interface CompactDayProps {
  day: AgendaDay;
  axis: AgendaAxis;
  slots: readonly B2Slot[];
  expanded: boolean;
  onToggle: () => void;
}

/** A day as a bar; one with items opens its list. */
export const CompactDay = ({ day, axis, slots, expanded, onToggle }: CompactDayProps) => {
  const { colors, timeFormat } = usePreferences();
  const isLarge = useLargeText();
  const { date, rows, counts } = day;
  const segments = agendaBar(
    rows,
    axis,
    slots.filter((slot) => slot.date === date),
  );
  const countText = dayCountText(counts);
  const label = compactLabel(date, countText, segments, timeFormat);
  const opens = hasItems(day);

  const texts = (
    <>
      <Text variant="itemTitle">{compactDate(date)}</Text>
      <Text variant="bodySmall" tone="muted">
        {countText}
      </Text>
    </>
  );
  const toggle = (
    <View style={{ width: iconSizes.sm }}>
      {opens && (
        <Icon name={expanded ? 'chevron-up' : 'chevron-down'} size={iconSizes.sm} color={colors.muted} />
      )}
    </View>
  );
  const content = isLarge ? (
    <View style={{ gap: spacing.xs }}>
      <View style={{ flexDirection: 'row', alignItems: 'baseline', gap: spacing.xs }}>
        {texts}
        <View style={{ flex: 1 }} />
        {toggle}
      </View>
      <DayBar segments={segments} />
    </View>
  ) : (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}>
      <View style={{ width: DATE_WIDTH }}>{texts}</View>
      <View style={{ flex: 1 }}>
        <DayBar segments={segments} />
      </View>
      {toggle}
    </View>
  );
  const room = { minHeight: minTouchTarget, justifyContent: 'center', paddingVertical: 10 } as const;
  if (!opens) {
    return (
      <View role="img" aria-label={label} style={room}>
        {content}
      </View>
    );
  }
  return (
    <PressableOpacity
      role="button"
      aria-label={label}
      accessibilityHint={t(expanded ? 'ask.agenda.collapseDayHint' : 'ask.agenda.expandDayHint')}
      aria-expanded={expanded}
      onPress={onToggle}
      style={room}
    >
      {content}
    </PressableOpacity>
  );
};
