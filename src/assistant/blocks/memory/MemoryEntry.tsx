import { View } from 'react-native';
import type { B2MemoryEntry } from '@/data/schemas';
import { type TextKey, t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, spacing } from '@/theme';
import { Icon, PressableOpacity, Text } from '@/ui';

const ACTIONS: Record<B2MemoryEntry['action'], { label: TextKey; undo: TextKey }> = {
  remembered: { label: 'ask.memory.remembered', undo: 'ask.memory.undoRememberA11y' },
  updated: { label: 'ask.memory.updated', undo: 'ask.memory.undoUpdateA11y' },
  forgot: { label: 'ask.memory.forgot', undo: 'ask.memory.undoForgetA11y' },
  not_remembered: { label: 'ask.memory.notRemembered', undo: 'ask.memory.undoForgetA11y' },
};

interface UndoProps {
  entry: B2MemoryEntry;
  undoing: boolean;
  locked: boolean;
  dimmed: boolean;
  onUndo: () => void;
}

const Undo = ({ entry, undoing, locked, dimmed, onUndo }: UndoProps) => {
  if (entry.state === 'undone') {
    return (
      <View style={{ minHeight: 40, justifyContent: 'center' }}>
        <Text variant="label" tone="muted">
          {t('ask.memory.undone')}
        </Text>
      </View>
    );
  }
  if (!entry.undoable) return null;
  return (
    <PressableOpacity
      role="button"
      aria-label={t(ACTIONS[entry.action].undo, { text: entry.text })}
      aria-disabled={locked}
      aria-busy={undoing}
      disabled={locked}
      onPress={onUndo}
      style={{
        minWidth: minTouchTarget,
        minHeight: minTouchTarget,
        marginVertical: -2,
        alignItems: 'flex-end',
        justifyContent: 'center',
        opacity: dimmed ? 0.5 : 1,
      }}
    >
      <Text variant="label" style={{ fontWeight: '700' }}>
        {t('common.undo')}
      </Text>
    </PressableOpacity>
  );
};

interface MemoryEntryProps extends UndoProps {
  /** Why it could not be undone. */
  problem?: string;
}

/** One thing that was remembered, updated or forgotten. */
export const MemoryEntry = ({ problem, ...undo }: MemoryEntryProps) => {
  const { colors } = usePreferences();
  const { action, text, previousText, reason, state } = undo.entry;
  const isDimmed = state === 'undone' || action === 'not_remembered';
  return (
    <View
      style={{ flexDirection: 'row', alignItems: 'flex-start', gap: spacing.sm, paddingVertical: spacing.sm }}
    >
      <View style={{ marginTop: 1 }}>
        <Icon name="bookmark" size={16} color={isDimmed ? colors.muted : colors.ink} />
      </View>
      <View style={{ flex: 1, minWidth: 0, gap: 2 }}>
        <Text variant="label" tone="muted">
          {t(ACTIONS[action].label)}
        </Text>
        <Text variant="body" tone={isDimmed ? 'muted' : undefined} userContent>
          {text}
        </Text>
        {previousText && state !== 'undone' ? (
          <Text variant="bodySmall" tone="muted">
            {t('ask.memory.was', { text: previousText })}
          </Text>
        ) : null}
        {reason && (
          <Text variant="bodySmall" tone="muted">
            {t(`ask.memory.reason.${reason}`)}
          </Text>
        )}
        {problem ? (
          <Text variant="bodySmall" tone="danger" aria-live="polite">
            {problem}
          </Text>
        ) : null}
      </View>
      <Undo {...undo} />
    </View>
  );
};
