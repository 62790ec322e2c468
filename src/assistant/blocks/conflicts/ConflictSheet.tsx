import { useState } from 'react';
import { View } from 'react-native';
import type { B2Card, B2Conflict } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { Sheet, SheetPresence, Text } from '@/ui';
import { shortDate, timeRange } from '../../presentation/wording';
import { ItemRow } from '../cards/ItemRow';
import { SavedReplyDetails } from '../details/SavedReplyDetails';
import { useTopLine } from '../ReplyCard';

interface ConflictEntry {
  /** The item that the conflict's own overlaps. */
  with?: B2Card;
  conflict: B2Conflict;
}

interface ConflictSheetProps {
  entries: readonly ConflictEntry[];
  onClose: () => void;
}

/** The items that overlap, each with the time that they share. */
export const ConflictSheet = ({ entries, onClose }: ConflictSheetProps) => {
  const { timeFormat } = usePreferences();
  const [card, setCard] = useState<B2Card | null>(null);
  const topLine = useTopLine();
  return (
    <Sheet
      visible
      title={t('ask.overlap.sheetTitle')}
      onClose={onClose}
      overlays={
        <SheetPresence value={card}>
          {(shown) => <SavedReplyDetails card={shown} onOpen={setCard} onClose={() => setCard(null)} />}
        </SheetPresence>
      }
    >
      <View style={{ gap: spacing.md }}>
        {[...entries.entries()].map(([place, { with: other, conflict }]) => (
          <View
            key={place}
            style={[{ gap: spacing.xxs }, place > 0 && [topLine, { paddingTop: spacing.sm }]]}
          >
            <Text variant="bodySmall" tone="muted">
              {t('ask.slot.label', {
                date: shortDate(conflict.date),
                time: timeRange(conflict.start, conflict.end, timeFormat),
              })}
            </Text>
            {other && <ItemRow card={other} onOpen={() => setCard(other)} />}
            {conflict.card ? (
              <ItemRow card={conflict.card} onOpen={() => setCard(conflict.card ?? null)} />
            ) : (
              <Text variant="itemTitle" userContent>
                {conflict.title}
              </Text>
            )}
          </View>
        ))}
      </View>
    </Sheet>
  );
};
