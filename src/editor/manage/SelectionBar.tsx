import { View } from 'react-native';
import { t } from '@/i18n';
import { maxTextGrowth, minTouchTarget, spacing } from '@/theme';
import { Button, Icon, PressableOpacity, Text } from '@/ui';

interface SelectionBarProps {
  count: number;
  /** The list shows the selected items only. */
  showsSelected: boolean;
  onToggleShown: () => void;
  canRecolor: boolean;
  onRecolor: () => void;
  canDelete: boolean;
  onDelete: () => void;
}

/** What can be done with the selected items. */
export const SelectionBar = (props: SelectionBarProps) => {
  const { count, showsSelected } = props;
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}>
      <PressableOpacity
        role="button"
        aria-label={
          showsSelected ? t('manage.selection.showAll') : t('manage.selection.showSelected', { count })
        }
        onPress={props.onToggleShown}
        style={{
          flex: 1,
          minWidth: 0,
          minHeight: minTouchTarget,
          flexDirection: 'row',
          alignItems: 'center',
          gap: spacing.xxs,
        }}
      >
        {/* How many there are is what counts here, so very large texts may not cut it. */}
        <Text variant="itemTitle" numberOfLines={1} maxFontSizeMultiplier={maxTextGrowth.line}>
          {t('manage.selection.count', { count })}
        </Text>
        <Icon name={showsSelected ? 'chevron-down' : 'chevron-up'} size={16} />
      </PressableOpacity>
      <Button compact secondary disabled={!props.canRecolor} onPress={props.onRecolor}>
        {t('manage.selection.category')}
      </Button>
      <Button compact disabled={!props.canDelete} onPress={props.onDelete}>
        {t('manage.selection.delete')}
      </Button>
    </View>
  );
};
