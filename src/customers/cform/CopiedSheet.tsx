import { useState } from 'react';
import { View } from 'react-native';
import { updateCustomer } from '@/customerBook';
import { CUSTOMER_STAGES, type Customer, type CustomerStage } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { maxTextGrowth, radii, spacing } from '@/theme';
import { Button, ErrorLine, Sheet, Text, useSubmit } from '@/ui';
import { openWechat } from '../page/openWechat';

const STEPS = ['customers.copied.step1', 'customers.copied.step2', 'customers.copied.step3'] as const;
const CIRCLE = 24;

const isBeforeSent = (stage: CustomerStage): boolean =>
  CUSTOMER_STAGES.indexOf(stage) < CUSTOMER_STAGES.indexOf('cform-sent');

interface CopiedSheetProps {
  customer: Customer;
  onClose: () => void;
}

/** Leads on from the copied form to the leader's chat, and notes that it was sent. */
export const CopiedSheet = ({ customer, onClose }: CopiedSheetProps) => {
  const { colors } = usePreferences();
  const [marked, setMarked] = useState(false);
  const [wechatError, setWechatError] = useState('');
  const { busy, error, submit } = useSubmit(() => setMarked(true));
  const openChat = async (): Promise<void> => {
    setWechatError('');
    if (await openWechat()) onClose();
    else setWechatError(t('customers.wechatFailed'));
  };
  return (
    <Sheet
      visible
      title={t('customers.copied.title')}
      onClose={onClose}
      dismissDisabled={busy}
      footer={
        <View style={{ gap: spacing.sm }}>
          {marked ? (
            <Text variant="bodySmall" tone="muted" role="status" style={{ textAlign: 'center' }}>
              {t('customers.copied.marked')}
            </Text>
          ) : (
            isBeforeSent(customer.stage) && (
              <Button
                secondary
                busy={busy}
                busyLabel={t('common.saving')}
                onPress={() => {
                  setWechatError('');
                  submit(() => updateCustomer(customer.id, { stage: 'cform-sent' }));
                }}
              >
                {t('customers.copied.markSent')}
              </Button>
            )
          )}
          <Button disabled={busy} onPress={openChat}>
            {t('customers.copied.openWechat')}
          </Button>
        </View>
      }
    >
      <View style={{ gap: spacing.sm }}>
        <Text variant="body">{t('customers.copied.steps')}</Text>
        {STEPS.map((key, index) => (
          <View key={key} style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}>
            <View
              style={{
                width: CIRCLE,
                height: CIRCLE,
                alignItems: 'center',
                justifyContent: 'center',
                borderRadius: radii.pill,
                backgroundColor: colors.accentSoft,
              }}
            >
              <Text variant="caption" maxFontSizeMultiplier={maxTextGrowth.circle}>
                {index + 1}
              </Text>
            </View>
            <Text variant="body" style={{ flex: 1 }}>
              {t(key)}
            </Text>
          </View>
        ))}
        <ErrorLine text={wechatError || error} />
      </View>
    </Sheet>
  );
};
