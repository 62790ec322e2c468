import { useRef } from 'react';
import { type TextInput, View } from 'react-native';
import { b2MessageSchema } from '@/data/schemas';
import { t } from '@/i18n';
import { passFocus } from '@/platform/pageFocus';
import { useStore } from '@/state';
import { spacing } from '@/theme';
import { ActionButtons, Button, coverLastPress, ErrorLine, Field, Text } from '@/ui';
import type { VoiceNote } from '../voice/voiceNote';
import { type Draft, isBlank } from './draft';
import { RecordingPanel } from './RecordingPanel';
import { VoiceStatus } from './VoiceStatus';

const MOST_TYPED = 2000;
const MOST_HEIGHT = 160;

/** Several recordings together can be more than one message holds. */
const isTooLong = (text: string): boolean => !b2MessageSchema.shape.input.safeParse(text).success;

interface ZolviComposerProps {
  draft: Draft;
  note: VoiceNote;
  onSend: () => void;
  onStop: () => void;
  /** The chat is there to take a message. */
  ready: boolean;
  /** A reply is being made. */
  running: boolean;
  disabled: boolean;
  /** How many changes wait to be reviewed. */
  pending: number;
  onReview: () => void;
}

/** Where the user writes or speaks to the assistant. */
export const ZolviComposer = (props: ZolviComposerProps) => {
  const { draft, note, ready, running, disabled } = props;
  const text = useStore(draft);
  const phase = useStore(note, (state) => state.phase);
  const field = useRef<TextInput>(null);
  if (phase === 'recording') return <RecordingPanel note={note} />;

  const isIdle = phase === 'idle';
  const hasTooMuch = isTooLong(text);
  /** The button that was pressed gives way to another one. */
  const pressed = (action: () => void) => () => {
    coverLastPress();
    action();
    passFocus(field.current);
  };
  return (
    <View>
      {props.pending > 0 && isIdle && (
        <PendingChanges count={props.pending} disabled={disabled} onReview={props.onReview} />
      )}
      <Field
        ref={field}
        compact
        multiline
        hideLabel
        label={t('zolvi.chat.inputLabel')}
        placeholder={t('zolvi.chat.placeholder')}
        // Spoken text may be longer, and a phone would cut it at the next letter.
        maxLength={Math.max(MOST_TYPED, text.length)}
        editable={!disabled && phase !== 'transcribing'}
        value={text}
        onChangeText={(next) => {
          note.clearError();
          draft.set(next);
        }}
        style={{ maxHeight: MOST_HEIGHT }}
      />
      {hasTooMuch && (
        <View style={{ marginBottom: spacing.sm }}>
          <ErrorLine text={t('zolvi.chat.tooLong')} />
        </View>
      )}
      <VoiceStatus note={note} />
      <ActionButtons
        leading={{
          label: t('zolvi.voice.start'),
          icon: 'mic',
          disabled: disabled || running || !isIdle,
          onPress: () => {
            coverLastPress();
            void note.start();
          },
        }}
        trailing={
          running
            ? { label: t('zolvi.chat.stop'), icon: 'square', onPress: pressed(props.onStop) }
            : {
                label: t('zolvi.chat.send'),
                icon: 'send',
                primary: true,
                disabled: !ready || disabled || !isIdle || isBlank(text) || hasTooMuch,
                onPress: pressed(props.onSend),
              }
        }
      />
    </View>
  );
};

interface PendingChangesProps {
  count: number;
  disabled: boolean;
  onReview: () => void;
}

/** The way to what the assistant has prepared. */
const PendingChanges = ({ count, disabled, onReview }: PendingChangesProps) => (
  <View
    style={{
      flexDirection: 'row',
      flexWrap: 'wrap',
      alignItems: 'center',
      justifyContent: 'space-between',
      gap: spacing.xs,
      marginBottom: spacing.sm,
    }}
  >
    <Text variant="bodySmall" tone="muted">
      {t('zolvi.chat.pending', { count })}
    </Text>
    <Button compact disabled={disabled} onPress={onReview}>
      {t('zolvi.chat.review')}
    </Button>
  </View>
);
