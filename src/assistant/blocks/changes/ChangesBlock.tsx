import { Pressable, View } from 'react-native';
import type { B2Proposal } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { categoryColorPresets, estimateColors, iconSizes, minTouchTarget, spacing } from '@/theme';
import { Badge, Button, Icon, innerPress, PRESSED_CARD_OPACITY, PressableOpacity, Text } from '@/ui';
import type { BlockOf } from '../../presentation/replyTypes';
import { useReplyCard, useTopLine } from '../ReplyCard';
import { ChangeRow, struckThrough } from './ChangeRow';
import { type ChangesState, changesState, scheduleItems, shownChanges } from './shownChanges';

const SHOWN_ROWS = 3;

interface ChangesBlockProps {
  block: BlockOf<'changes'>;
  proposal?: B2Proposal | null;
  onReview: () => void;
  onShowInSchedule?: (items: { id: string; date: string }[]) => void;
}

const Badges = ({ state: { settled, needInfo } }: { state: ChangesState }) => {
  const { colors, dark } = usePreferences();
  const palette = dark ? 'dark' : 'light';
  const { background, text } = categoryColorPresets.slate[palette];
  const estimate = estimateColors[palette];
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}>
      {!settled && <Badge label={t('ask.changes.notSavedBadge')} />}
      {settled === 'saved' && <Badge label={t('ask.change.saved')} />}
      {settled === 'withdrawn' && (
        <Badge label={t('ask.change.withdrawn')} background={background} color={text} />
      )}
      {needInfo > 0 && (
        <Badge
          label={t('ask.changes.needInfo', { count: needInfo })}
          background={estimate.background}
          color={estimate.ink}
        />
      )}
      <View style={{ flex: 1 }} />
      {!settled && <Icon name="chevron-right" size={iconSizes.sm} color={colors.muted} />}
    </View>
  );
};

/** What the assistant proposes to change, and what has become of it. */
export const ChangesBlock = ({ block, proposal, onReview, onShowInSchedule }: ChangesBlockProps) => {
  const frame = useReplyCard();
  const topLine = useTopLine();
  const changes = shownChanges(block.rows, proposal);
  const state = changesState(changes);
  const { summary, settled } = state;
  const isSettled = settled !== undefined;
  const isWithdrawn = settled === 'withdrawn';
  const items = scheduleItems(changes);
  return (
    <PressableOpacity
      accessible={false}
      tabIndex={-1}
      // Not disabled: that would hold for the buttons inside as well.
      pressedOpacity={isSettled ? 1 : PRESSED_CARD_OPACITY}
      onPress={isSettled ? undefined : onReview}
      style={{ ...frame, gap: 10 }}
    >
      <Pressable
        role="button"
        aria-label={
          isSettled
            ? t('ask.changes.doneA11y', {
                state: t(isWithdrawn ? 'ask.change.withdrawn' : 'ask.change.saved'),
                summary,
              })
            : t('ask.changes.reviewA11y', { summary })
        }
        aria-disabled={isSettled}
        disabled={isSettled}
        onPress={innerPress(onReview)}
        style={{ minHeight: minTouchTarget, gap: 10 }}
      >
        <Badges state={state} />
        <Text
          variant="itemTitle"
          tone={isWithdrawn ? 'muted' : undefined}
          style={isWithdrawn && struckThrough}
        >
          {summary}
        </Text>
      </Pressable>
      {changes.slice(0, SHOWN_ROWS).map((change, index) => (
        <View key={change.id} style={index > 0 && [topLine, { paddingTop: spacing.xs }]}>
          <ChangeRow change={change} isSettled={isSettled} />
        </View>
      ))}
      {changes.length > SHOWN_ROWS && (
        <Text variant="bodySmall" tone="muted">
          {t('ask.changes.more', { count: changes.length - SHOWN_ROWS })}
        </Text>
      )}
      {isWithdrawn && (
        <Text variant="bodySmall" tone="muted">
          {t('ask.changes.withdrawnLater')}
        </Text>
      )}
      {settled === 'saved' && onShowInSchedule && items.length > 0 && (
        <View style={{ flexDirection: 'row' }}>
          <Button secondary compact onPress={() => onShowInSchedule(items)}>
            {t('ask.showInSchedule')}
          </Button>
        </View>
      )}
    </PressableOpacity>
  );
};
