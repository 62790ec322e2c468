import { type ReactNode, useContext } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { iconSizes, minTouchTarget, pageGutter, spacing } from '@/theme';
import { IconButton, type IconName } from '../buttons';
import { PanelLayerContext } from '../panel/panelStore';
import { Text } from '../text';

/** Where a button stands, its glyph and not its touch area lines up with the gutter. */
const buttonGutter = pageGutter - (minTouchTarget - iconSizes.md) / 2;

export interface PageHeaderProps {
  title: string;
  /** A short line above the title. */
  kicker?: string;
  onBack?: () => void;
  backDisabled?: boolean;
  backIcon?: IconName;
  backLabel?: string;
  action?: ReactNode;
}

export const PageHeader = ({
  title,
  kicker,
  onBack,
  backDisabled = false,
  backIcon = 'chevron-left',
  backLabel = t('ui.goBack'),
  action,
}: PageHeaderProps) => (
  <View
    style={{
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.xxs,
      minHeight: minTouchTarget + 2 * spacing.xxs,
      paddingVertical: spacing.xxs,
      paddingStart: onBack ? buttonGutter : pageGutter,
      paddingEnd: action ? buttonGutter : pageGutter,
    }}
  >
    {onBack && <IconButton name={backIcon} label={backLabel} onPress={onBack} disabled={backDisabled} />}
    <View style={{ flex: 1, minWidth: 0 }}>
      {kicker ? (
        <Text variant="bodySmall" tone="muted">
          {kicker}
        </Text>
      ) : null}
      <Text variant="title" role="heading" numberOfLines={2}>
        {title}
      </Text>
    </View>
    {action}
  </View>
);

interface PanelHeaderProps {
  title: string;
  onClose: () => void;
  disabled?: boolean;
}

/** The header of a page in the side panel: the first page closes, those above it go back. */
export const PanelHeader = ({ title, onClose, disabled = false }: PanelHeaderProps) => {
  const depth = useContext(PanelLayerContext)?.depth ?? 0;
  if (depth > 0) return <PageHeader title={title} onBack={onClose} backDisabled={disabled} />;
  const close = <IconButton name="x" label={t('common.close')} onPress={onClose} disabled={disabled} />;
  return <PageHeader title={title} action={close} />;
};
