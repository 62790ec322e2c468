import { useState } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import type { ReplyAgendaRow } from '../../presentation/agenda/agendaRow';
import { visibleAgendaRows } from '../../presentation/agenda/agendaRows';
import type { OpenCard } from '../../presentation/replyTypes';
import { ConflictSummary } from '../conflicts/ConflictSummary';
import { ShowAllControl } from '../ShowAllControl';
import { AgendaFree } from './AgendaFree';
import { AgendaItem } from './AgendaItem';

const SHOWN_AT_FIRST = 8;

export interface AgendaListProps {
  rows: readonly ReplyAgendaRow[];
  /** Whether overlaps are told as warnings. */
  warning: boolean;
  onOpen: OpenCard;
}

/** One day of an agenda. */
export const AgendaList = ({ rows, warning, onOpen }: AgendaListProps) => {
  const [showsAll, setShowsAll] = useState(false);
  const count = rows.filter(({ kind }) => kind === 'item').length;
  const shown = showsAll ? rows : visibleAgendaRows(rows, SHOWN_AT_FIRST);
  return (
    <View>
      {[...shown.entries()].map(([place, row]) => {
        const next = shown[place + 1];
        if (row.kind === 'free') return <AgendaFree key={place} row={row} />;
        if (row.kind === 'item') {
          return <AgendaItem key={place} row={row} previous={shown[place - 1]} next={next} onOpen={onOpen} />;
        }
        return (
          <ConflictSummary
            key={place}
            conflicts={row.pairs.map(({ conflict }) => conflict)}
            pairs={row.pairs}
            warning={warning}
            eventCount={row.count > 2 ? row.count : undefined}
            beforeFree={next?.kind === 'free'}
          />
        );
      })}
      {!showsAll && count > SHOWN_AT_FIRST && (
        <ShowAllControl label={t('ask.agenda.showAllItems', { count })} onPress={() => setShowsAll(true)} />
      )}
    </View>
  );
};
