import { useState } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Button, Text, useLargeText } from '@/ui';
import { dialNumber, openDialler, openWechat } from './openWechat';

interface ContactButtonsProps {
  phone: string;
  onAddPhone: () => void;
}

export const ContactButtons = ({ phone, onAddPhone }: ContactButtonsProps) => {
  const sideBySide = !useLargeText();
  const [failure, setFailure] = useState('');
  const number = dialNumber(phone);
  const call = async (): Promise<void> => {
    if (!(await openDialler(number))) setFailure(t('customers.callFailed'));
  };
  const write = async (): Promise<void> => {
    if (!(await openWechat())) setFailure(t('customers.wechatFailed'));
  };
  return (
    <View style={{ gap: spacing.sm }}>
      <View style={{ flexDirection: sideBySide ? 'row' : 'column', gap: spacing.sm }}>
        {number ? (
          <Button secondary compact fill={sideBySide} icon="phone" onPress={call}>
            {t('customers.call')}
          </Button>
        ) : (
          <Button secondary compact fill={sideBySide} icon="phone" onPress={onAddPhone}>
            {t('customers.addPhone')}
          </Button>
        )}
        <Button secondary compact fill={sideBySide} icon="message-square" onPress={write}>
          {t('customers.wechat')}
        </Button>
      </View>
      {failure !== '' && (
        <Text variant="bodySmall" tone="muted" role="alert">
          {failure}
        </Text>
      )}
    </View>
  );
};
