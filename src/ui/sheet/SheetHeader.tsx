import { t } from '@/i18n';
import { IconButton } from '../buttons';
import { PageHeader, PanelHeader } from '../page';
import type { DismissButton } from './sheetLayout';

interface SheetHeaderProps {
  title: string;
  /** The header of a page of the side panel brings its own way out. */
  inPanel: boolean;
  button: DismissButton;
  disabled: boolean;
  onDismiss: () => void;
}

export const SheetHeader = ({ title, inPanel, button, disabled, onDismiss }: SheetHeaderProps) => {
  if (inPanel) return <PanelHeader title={title} onClose={onDismiss} disabled={disabled} />;
  if (button === 'none') return <PageHeader title={title} />;
  if (button === 'close') {
    const close = <IconButton name="x" label={t('ui.closeDialog')} onPress={onDismiss} disabled={disabled} />;
    return <PageHeader title={title} action={close} />;
  }
  return (
    <PageHeader
      title={title}
      onBack={onDismiss}
      backDisabled={disabled}
      backIcon={button === 'back' ? 'chevron-left' : 'x'}
      backLabel={button === 'back' ? t('ui.goBack') : t('common.close')}
    />
  );
};
