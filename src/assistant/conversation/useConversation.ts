import { useEffect, useState } from 'react';
import { useCalendarNavigation } from '@/items';
import { usePreferences } from '@/preferences';
import { useStore } from '@/state';
import {
  type ConversationStore,
  type ConversationSurroundings,
  createConversation,
} from './conversationStore';
import type { ConversationView } from './OpenChat';

export type ConversationHolder = ConversationView &
  Omit<ConversationStore, 'snapshot' | 'subscribe' | 'follow' | 'start'>;

/** The conversation of the chat screen, restored when it opens and let go when it closes. */
export function useConversation(giveBack: ConversationSurroundings['giveBack']): ConversationHolder {
  const { zone, timeFormat } = usePreferences();
  const { recordLanding, clearLanding } = useCalendarNavigation();
  const [store] = useState(() =>
    createConversation({ zone, timeFormat, recordLanding, clearLanding, giveBack }),
  );
  useEffect(
    () => store.follow({ zone, timeFormat, recordLanding, clearLanding, giveBack }),
    [store, zone, timeFormat, recordLanding, clearLanding, giveBack],
  );
  useEffect(() => store.start(), [store]);
  const view = useStore(store);
  const { send, retry, stop, startNew, updateProposal, undoMemory, apply, resume } = store;
  return { ...view, send, retry, stop, startNew, updateProposal, undoMemory, apply, resume };
}
