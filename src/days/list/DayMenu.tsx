import { View } from 'react-native';
import type { MatterDay } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { ActionRow, Sheet } from '@/ui';

interface DayMenuProps {
  day: MatterDay;
  busy: boolean;
  onClose: () => void;
  onPin: () => void;
  onEdit: () => void;
  onShare: () => void;
  onArchive: () => void;
  onDelete: () => void;
}

/** What a long press on a card offers. */
export const DayMenu = ({ day, busy, onClose, ...actions }: DayMenuProps) => {
  const { colors } = usePreferences();
  return (
    <Sheet visible title={day.title} onClose={onClose}>
      <ActionRow
        icon="bookmark"
        label={day.pinned ? t('days.menu.unpin') : t('days.menu.pin')}
        disabled={busy}
        onPress={actions.onPin}
      />
      <ActionRow icon="edit-2" label={t('common.edit')} onPress={actions.onEdit} />
      <ActionRow icon="share-2" label={t('common.share')} onPress={actions.onShare} />
      <ActionRow
        icon="archive"
        label={day.archived ? t('days.menu.unarchive') : t('days.menu.archive')}
        disabled={busy}
        onPress={actions.onArchive}
      />
      <View style={{ height: 1, marginVertical: spacing.xs, backgroundColor: colors.line }} />
      <ActionRow icon="trash-2" destructive label={t('common.delete')} onPress={actions.onDelete} />
    </Sheet>
  );
};
