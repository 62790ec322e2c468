import { useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import type { DateKey } from '@/core';
import { EventForm } from '@/editor';
import { t } from '@/i18n';
import { type FormKeeper, useKeptState } from '@/items';
import { AgentBuddy } from '@/mascot';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import {
  ConfirmationSheet,
  ConfirmationText,
  Icon,
  PressableOpacity,
  Sheet,
  SheetPresence,
  Text,
} from '@/ui';

interface EntryOptionProps {
  mode: 'manual' | 'ai';
  onPress: () => void;
}

const optionTexts = {
  manual: { title: 'editor.add.manualOption', hint: 'editor.add.manualOptionHint' },
  ai: { title: 'zolvi.open', hint: 'editor.add.aiOptionHint' },
} as const;

/** One way to add something. */
export const EntryOption = ({ mode, onPress }: EntryOptionProps) => {
  const { colors } = usePreferences();
  const { title, hint } = optionTexts[mode];
  return (
    <PressableOpacity
      role="button"
      onPress={onPress}
      style={{
        minHeight: 72,
        flexDirection: 'row',
        alignItems: 'center',
        gap: spacing.md,
        paddingHorizontal: spacing.md,
        paddingVertical: spacing.sm,
        borderRadius: radii.control,
        backgroundColor: colors.accentSoft,
      }}
    >
      <View style={{ width: 26, alignItems: 'center' }}>
        {mode === 'ai' ? <AgentBuddy /> : <Icon name="edit-3" size={23} />}
      </View>
      <View style={{ flex: 1, minWidth: 0, gap: 4 }}>
        <Text variant="heading">{t(title)}</Text>
        <Text variant="bodySmall" tone="muted">
          {t(hint)}
        </Text>
      </View>
      <Icon name="chevron-right" size={16} />
    </PressableOpacity>
  );
};

interface AddFlowProps {
  date: DateKey;
  onClose: () => void;
  /** Goes straight to the form. */
  direct: boolean;
  keeper: FormKeeper;
}

/** Asks what to add with, then shows the form of a new item. */
export const AddFlow = ({ date, onClose, direct, keeper }: AddFlowProps) => {
  const router = useRouter();
  const [entry, setEntry] = useKeptState<'manual' | null>(keeper, 'entry', direct ? 'manual' : null);
  const [choice, setChoice] = useState(entry);
  // The window may have become wide while the question stood.
  if (direct && choice === null) setChoice('manual');
  const [dirty, setDirty] = useState(false);
  const [asking, setAsking] = useState(false);

  return (
    <>
      <SheetPresence value={choice === null}>
        {() => (
          <Sheet
            visible
            title={t('editor.add.chooserTitle')}
            onClose={onClose}
            // The form comes once the chooser has left: the two never show at once.
            onExited={() => setEntry(choice)}
          >
            <View style={{ gap: spacing.xs }}>
              <EntryOption mode="manual" onPress={() => setChoice('manual')} />
              <EntryOption
                mode="ai"
                onPress={() => {
                  router.navigate('/zolvi');
                  onClose();
                }}
              />
            </View>
          </Sheet>
        )}
      </SheetPresence>
      <SheetPresence value={entry === 'manual'}>
        {() => (
          <EventForm
            date={date}
            keeper={keeper}
            onClose={onClose}
            onDirtyChange={setDirty}
            layout={(content, footer) => (
              <Sheet
                visible
                card
                title={t('editor.add.createTitle')}
                footer={footer}
                swipeToClose={!dirty}
                protectDismiss={dirty}
                onClose={() => (dirty ? setAsking(true) : onClose())}
                overlays={
                  <ConfirmationSheet
                    visible={asking}
                    destructive={false}
                    title={t('editor.add.discardTitle')}
                    confirmLabel={t('common.discard')}
                    cancelLabel={t('editor.discard.keepEditing')}
                    onConfirm={onClose}
                    onCancel={() => setAsking(false)}
                  >
                    <ConfirmationText>{t('editor.add.discardBody')}</ConfirmationText>
                  </ConfirmationSheet>
                }
              >
                {content}
              </Sheet>
            )}
          />
        )}
      </SheetPresence>
    </>
  );
};
