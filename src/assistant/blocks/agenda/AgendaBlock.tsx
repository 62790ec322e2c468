import { View } from 'react-native';
import type { B2Proposal, B2Slot } from '@/data/schemas';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { type AgendaView, agendaView } from '../../presentation/agenda/agendaView';
import type { BlockOf, OpenCard } from '../../presentation/replyTypes';
import { shortDate } from '../../presentation/wording';
import { ReplyCard, useTopLine } from '../ReplyCard';
import { AgendaHeading } from './AgendaHeading';
import { AgendaList, type AgendaListProps } from './AgendaList';
import { CompactDays } from './CompactDays';

const COMPACT_FROM = 3;

interface AgendaBlockProps {
  block: BlockOf<'agenda'>;
  onOpen: OpenCard;
  proposal?: B2Proposal | null;
  /** The times that the same reply offers. */
  slots?: readonly B2Slot[];
}

/** One to seven days of the schedule, with what is proposed for them. */
export const AgendaBlock = ({ block, onOpen, proposal = null, slots = [] }: AgendaBlockProps) => {
  const { timeFormat } = usePreferences();
  const view = agendaView(block, proposal, timeFormat);
  const list = { warning: block.purpose === 'conflict_check', onOpen };
  return (
    <ReplyCard style={{ paddingVertical: spacing.sm }}>
      {view.days.length < COMPACT_FROM ? (
        <FullDays days={view.days} {...list} />
      ) : (
        <CompactDays view={view} block={block} slots={slots} {...list} />
      )}
    </ReplyCard>
  );
};

type FullDaysProps = Omit<AgendaListProps, 'rows'> & Pick<AgendaView, 'days'>;

const FullDays = ({ days, ...list }: FullDaysProps) => {
  const topLine = useTopLine();
  return (
    <View style={{ gap: spacing.sm }}>
      {days.map(({ date, rows, counts }, index) => (
        <View key={date} style={index > 0 && [topLine, { paddingTop: spacing.sm }]}>
          <AgendaHeading title={shortDate(date)} counts={counts} />
          <AgendaList rows={rows} {...list} />
        </View>
      ))}
    </View>
  );
};
