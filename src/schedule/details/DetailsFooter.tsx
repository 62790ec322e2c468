import { View } from 'react-native';
import { isCompletable, type Occurrence } from '@/core';
import { t } from '@/i18n';
import { followUpKind } from '@/items';
import { spacing } from '@/theme';
import { Button, TextButton } from '@/ui';

interface DetailsFooterProps {
  event: Occurrence;
  done: boolean;
  onMark: (done: boolean) => void;
  onSnooze: () => void;
  onEdit: () => void;
  /** Absent where the occurrence was opened from its place in the schedule. */
  onShow?: () => void;
  onDelete: () => void;
}

export const DetailsFooter = ({
  event,
  done,
  onMark,
  onSnooze,
  onEdit,
  onShow,
  onDelete,
}: DetailsFooterProps) => {
  const kind = event.itemType;
  const edit = t('schedule.details.edit', { kind });
  return (
    <View style={{ gap: spacing.sm }}>
      {isCompletable(event) ? (
        <>
          {!done && (
            <Button onPress={() => onMark(true)}>{t('followUp.mark', { kind: followUpKind(event) })}</Button>
          )}
          <View style={{ flexDirection: 'row', gap: spacing.sm }}>
            <Button secondary fill onPress={done ? () => onMark(false) : onSnooze}>
              {done ? t('followUp.unmark') : t('followUp.snooze')}
            </Button>
            <Button secondary fill onPress={onEdit}>
              {edit}
            </Button>
          </View>
        </>
      ) : (
        <Button onPress={onEdit}>{edit}</Button>
      )}
      {onShow && (
        <Button secondary onPress={onShow}>
          {t('schedule.details.showInSchedule')}
        </Button>
      )}
      {onDelete && (
        <View style={{ alignItems: 'center' }}>
          <TextButton tone="danger" onPress={onDelete}>
            {t('deletion.action', { itemType: kind })}
          </TextButton>
        </View>
      )}
    </View>
  );
};
