import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { minTouchTarget, spacing } from '@/theme';
import { Button, Icon, PressableOpacity } from '../buttons';
import { Sheet, SheetPresence } from '../sheet';
import { Text } from '../text';

interface InfoSheetProps {
  visible?: boolean;
  title: string;
  onClose: () => void;
  children: ReactNode;
}

/** Explains a topic. */
export const InfoSheet = ({ visible = true, title, onClose, children }: InfoSheetProps) => (
  <Sheet
    confirmation
    visible={visible}
    title={title}
    onClose={onClose}
    footer={<Button onPress={onClose}>{t('common.gotIt')}</Button>}
  >
    <View style={{ gap: spacing.sm }}>
      {typeof children === 'string' ? <Text variant="body">{children}</Text> : children}
    </View>
  </Sheet>
);

interface InfoButtonProps {
  /** The topic. */
  title: string;
  children: ReactNode;
}

export const InfoButton = ({ title, children }: InfoButtonProps) => {
  const [open, setOpen] = useState(false);
  return (
    <>
      <PressableOpacity
        role="button"
        aria-label={t('ui.info.a11y', { topic: title })}
        onPress={() => setOpen(true)}
        style={{
          width: minTouchTarget,
          height: minTouchTarget,
          alignItems: 'center',
          justifyContent: 'center',
        }}
      >
        <Icon name="info" />
      </PressableOpacity>
      <SheetPresence value={open}>
        {() => (
          <InfoSheet title={title} onClose={() => setOpen(false)}>
            {children}
          </InfoSheet>
        )}
      </SheetPresence>
    </>
  );
};
