import { type TextStyle, View } from 'react-native';
import type { B2Card } from '@/data/schemas';
import { t } from '@/i18n';
import { reminderIcon } from '@/items';
import { usePreferences } from '@/preferences';
import { iconSizes, minTouchTarget, radii, spacing } from '@/theme';
import { Icon, PressableOpacity, Text, useLargeText } from '@/ui';
import type { AgendaItemRow, ReplyAgendaRow } from '../../presentation/agenda/agendaRow';
import type { OpenCard } from '../../presentation/replyTypes';
import { ColorDot } from '../cards/ColorDot';
import { ConflictNote } from '../conflicts/ConflictNote';
import { useReplyToday } from '../ReplyToday';
import { countSuffix, isFaded, isProposed, isStruck, leavesTime, rowDetail, rowTime } from './agendaRowTexts';

export const TIME_WIDTH = 84;

const FADED = 0.45;
const struckThrough: TextStyle = { textDecorationLine: 'line-through' };

const Mark = ({ card }: { card: B2Card }) => {
  const { colors } = usePreferences();
  if (card.kind === 'day') return <Icon name="calendar" size={14} color={colors.muted} />;
  return card.kind === 'event' && card.value.itemType === 'reminder' ? (
    <Icon name={reminderIcon(card.value.alarm)} size={14} color={colors.muted} />
  ) : (
    <ColorDot card={card} />
  );
};

/** Around an item that is not saved yet. */
const ProposedFrame = () => {
  const { colors } = usePreferences();
  return (
    <View
      pointerEvents="none"
      style={{
        position: 'absolute',
        top: 4,
        bottom: 4,
        left: -8,
        right: -8,
        borderRadius: radii.control,
        borderWidth: 1,
        borderStyle: 'dashed',
        borderColor: colors.accent,
        backgroundColor: colors.accentSoft,
      }}
    />
  );
};

const Title = ({ row }: { row: AgendaItemRow }) => {
  const today = useReplyToday();
  const { card } = row;
  if (card.kind === 'availability') return null;
  const isEvent = card.kind === 'event' && card.value.itemType === 'event';
  const suffix = countSuffix(row, today);
  return (
    <Text
      variant={isEvent ? 'itemTitle' : 'body'}
      tone={isStruck(row) ? 'muted' : undefined}
      userContent={card.value.title}
      style={isStruck(row) && struckThrough}
    >
      {card.value.title}
      {suffix !== '' && (
        <Text variant="bodySmall" tone="muted">
          {suffix}
        </Text>
      )}
    </Text>
  );
};

/** The space that a row keeps above or below, by its neighbour there. */
function edge(isOffered: boolean, neighbour: ReplyAgendaRow | undefined, besideConflict: number) {
  if (isOffered) return { padding: 14, margin: 0 };
  if (neighbour?.kind === 'conflict') return { padding: besideConflict, margin: 0 };
  return { padding: 12, margin: neighbour?.kind === 'free' ? -12 : 0 };
}

interface AgendaItemProps {
  row: AgendaItemRow;
  previous?: ReplyAgendaRow;
  next?: ReplyAgendaRow;
  onOpen: OpenCard;
}

/** An event, reminder or count day of an agenda, with what is proposed for it. */
export const AgendaItem = ({ row, previous, next, onOpen }: AgendaItemProps) => {
  const { colors, timeFormat } = usePreferences();
  const isLarge = useLargeText();
  const { card, change, overlap } = row;
  if (card.kind === 'availability') return null;
  const { title } = card.value;

  const proposed = isProposed(row);
  const above = edge(proposed, previous, 4);
  const below = edge(proposed, next, 0);
  const detail = rowDetail(row);
  const time = (
    <Text variant="bodySmall" style={[!isLarge && { width: TIME_WIDTH }, leavesTime(row) && struckThrough]}>
      {rowTime(row, timeFormat)}
    </Text>
  );
  const details = detail !== '' && (
    <Text
      variant="bodySmall"
      tone="muted"
      numberOfLines={change ? undefined : isLarge ? 2 : 1}
      style={isLarge && { paddingStart: spacing.lg }}
    >
      {detail}
    </Text>
  );
  const chevron = <Icon name="chevron-right" size={iconSizes.sm} color={colors.muted} />;

  return (
    <PressableOpacity
      role="button"
      aria-label={
        change
          ? t('ask.agenda.viewChangeA11y', { title, note: change.note })
          : t('ask.details.viewA11y', { title })
      }
      onPress={() => onOpen(card)}
      style={{
        minHeight: minTouchTarget,
        justifyContent:
          next?.kind === 'conflict' ? 'flex-end' : previous?.kind === 'conflict' ? 'flex-start' : 'center',
        gap: 4,
        paddingTop: above.padding,
        paddingBottom: below.padding,
        marginTop: above.margin,
        marginBottom: below.margin,
      }}
    >
      {proposed && <ProposedFrame />}
      <View style={{ gap: 4, opacity: isFaded(row) ? FADED : 1 }}>
        {isLarge ? (
          <>
            {time}
            <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
              <Mark card={card} />
              <View style={{ flex: 1 }}>
                <Title row={row} />
              </View>
              {chevron}
            </View>
            {details}
          </>
        ) : (
          <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
            {time}
            <Mark card={card} />
            <View style={{ flex: 1, minWidth: 0, gap: 4 }}>
              <Title row={row} />
              {details}
            </View>
            {chevron}
          </View>
        )}
        {overlap && change?.status !== 'withdrawn' && <ConflictNote conflict={overlap} />}
      </View>
    </PressableOpacity>
  );
};
