import { useState } from 'react';
import { View } from 'react-native';
import { type B2MemoryEntry, isRefusal, type RefusalCode } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Text } from '@/ui';
import type { BlockOf } from '../../presentation/replyTypes';
import { AssistantClientError } from '../../service/AssistantClientError';
import { ReplyCard, useTopLine } from '../ReplyCard';
import { MemoryEntry } from './MemoryEntry';

/** Failures that tell the user more than that the network may be gone. */
const TELLING_CODES: RefusalCode[] = ['AI_MEMORY_FULL', 'AI_RUN_ACTIVE', 'AI_MEMORY_CHANGE_UNAVAILABLE'];

const undoProblem = (error: unknown): string =>
  error instanceof AssistantClientError && isRefusal(error, ...TELLING_CODES)
    ? error.message
    : t('ask.memory.undoFailed');

interface MemoryBlockProps {
  block: BlockOf<'memory'>;
  /** The entry reads as undone once the block comes back with it. */
  onUndo: (id: string) => Promise<unknown>;
  /** No undo may begin now. */
  disabled: boolean;
}

/** What the assistant remembered of the user, and what it forgot. */
export const MemoryBlock = ({ block, onUndo, disabled }: MemoryBlockProps) => {
  const [undoing, setUndoing] = useState<string | null>(null);
  const [problems, setProblems] = useState<Readonly<Record<string, string>>>({});
  const topLine = useTopLine();

  const undo = async ({ id }: B2MemoryEntry): Promise<void> => {
    setUndoing(id);
    setProblems((all) => ({ ...all, [id]: '' }));
    try {
      await onUndo(id);
    } catch (error) {
      setProblems((all) => ({ ...all, [id]: undoProblem(error) }));
    }
    setUndoing(null);
  };

  return (
    <ReplyCard style={{ paddingVertical: spacing.xxs }}>
      {block.entries.map((entry, index) => (
        <View key={entry.id} style={index > 0 && topLine}>
          <MemoryEntry
            entry={entry}
            problem={problems[entry.id]}
            undoing={undoing === entry.id}
            locked={disabled || undoing !== null}
            dimmed={disabled || undoing === entry.id}
            onUndo={() => void undo(entry)}
          />
        </View>
      ))}
      {block.intro && (
        <View style={[topLine, { paddingTop: 10, paddingBottom: spacing.sm }]}>
          <Text variant="bodySmall" tone="muted">
            {t('ask.memory.intro')}
          </Text>
        </View>
      )}
    </ReplyCard>
  );
};
