/*
 * Renders the memory page for the signed-in user: a switch for using the memory and the list of
 * notes, both drawn from the shared memory store. Choosing something to delete puts it in local
 * state, which opens a confirming sheet over the page. That sheet runs the deletion against the
 * same store, so the shorter list arrives here through the hook and not through a callback.
 */
import { useEffect, useState } from 'react';
import { View } from 'react-native';
import type { AssistantMemoryState } from '@/data/schemas';
import { t } from '@/i18n';
import { useAccount } from '@/session';
import { spacing } from '@/theme';
import { Button, FieldLabel, Pill, SectionLabel, Sheet, SheetPresence, Text, useSubmit } from '@/ui';
import { refreshMemory, setMemoryEnabled, useAssistantMemory } from './assistantMemory';
import { DeleteMemorySheet, type MemoryDeletion } from './DeleteMemorySheet';
import { RememberedNotes } from './RememberedNotes';

/** What the assistant remembers of the user, who decides about it here. */
export const AskAiMemoryPage = ({ onClose }: { onClose: () => void }) => {
  const userId = useAccount().account?.user.id;
  const { status, value } = useAssistantMemory();
  const [deletion, setDeletion] = useState<MemoryDeletion | null>(null);
  // Keyed on the user id, so a change of user loads again while other account updates do not. The
  // promise can be dropped because the outcome is read from `status`.
  useEffect(() => {
    if (userId) void refreshMemory();
  }, [userId]);
  // The store gives 'error' only together with a null value, so the retry block and the notes do
  // not show at once. During a first load neither shows, just the fixed texts.
  return (
    <Sheet
      visible
      embedded="tab"
      title={t('assistant.memory.title')}
      onClose={onClose}
      overlays={
        <SheetPresence value={deletion}>
          {(asked) => <DeleteMemorySheet deletion={asked} onClose={() => setDeletion(null)} />}
        </SheetPresence>
      }
    >
      <View style={{ gap: spacing.xl }}>
        <Text variant="bodySmall" tone="muted">
          {t('assistant.memory.intro')}
        </Text>
        {status === 'error' && (
          <View style={{ gap: spacing.sm }}>
            <Text variant="body" tone="muted">
              {t('assistant.memory.loadFailed')}
            </Text>
            <Button secondary onPress={() => void refreshMemory()}>
              {t('common.retry')}
            </Button>
          </View>
        )}
        {value && (
          <>
            <MemorySwitch enabled={value.enabled} />
            <RememberedNotes memory={value} onDelete={setDeletion} />
          </>
        )}
        <View style={{ gap: spacing.xs }}>
          <SectionLabel>{t('assistant.memory.patterns.title')}</SectionLabel>
          <Text variant="bodySmall" tone="muted">
            {t('assistant.memory.patterns.body')}
          </Text>
        </View>
      </View>
    </Sheet>
  );
};

/** Whether what is remembered is used. */
const MemorySwitch = ({ enabled }: Pick<AssistantMemoryState, 'enabled'>) => {
  // The pills hold no state of their own: `enabled` comes from the store, which changes after the
  // service has answered. A failed request therefore leaves the old pill selected and adds the
  // error text.
  const { error, submit } = useSubmit(undefined, () => t('assistant.memory.toggleFailed'));
  const change = (next: boolean): void => {
    // Pressing the pill that is already selected sends no request.
    if (next !== enabled) submit(() => setMemoryEnabled(next));
  };
  return (
    <View style={{ gap: spacing.xs }}>
      <FieldLabel>{t('assistant.memory.use')}</FieldLabel>
      <View style={{ flexDirection: 'row', gap: spacing.xs }}>
        <Pill label={t('common.on')} selected={enabled} onPress={() => change(true)} />
        <Pill label={t('common.off')} selected={!enabled} onPress={() => change(false)} />
      </View>
      <Text variant="bodySmall" tone="muted">
        {t(enabled ? 'assistant.memory.hint.on' : 'assistant.memory.hint.off')}
      </Text>
      {error !== '' && (
        <Text variant="bodySmall" tone="danger" aria-live="polite">
          {error}
        </Text>
      )}
    </View>
  );
};
