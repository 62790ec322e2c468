import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { openAppSettings } from '@/platform/appSettings';
import { onForeground } from '@/platform/foreground';
import { useStore } from '@/state';
import { minTouchTarget, spacing } from '@/theme';
import { ConfirmationSheet, ConfirmationText, ErrorLine, SheetPresence, Text, Toggle } from '@/ui';
import { createAlarmAccess } from './alarmAccess';
import { DeliveryInfo } from './DeliveryInfo';
import { type AlarmPermission, alarmPermission } from './deviceAlarms';

interface AlarmToggleProps {
  /** Whether the item rings as an alarm. */
  value: boolean;
  onChange: (alarm: boolean) => void;
}

/** How an item will remind of itself, as far as the phone lets it. */
function deliveryText(isOn: boolean, permission: AlarmPermission | null): string {
  if (!isOn) return t('reminder.alarm.off');
  if (permission === 'granted') return t('reminder.alarm.on');
  return t(
    permission === 'unsupported' ? 'reminder.alarm.onUnsupported' : 'reminder.alarm.onNeedsPermission',
  );
}

/** Makes a reminder ring as an alarm, and asks for the permission that it needs. */
export const AlarmToggle = ({ value, onChange }: AlarmToggleProps) => {
  const [access] = useState(() => createAlarmAccess({ alarmPermission, openAppSettings, onForeground }));
  const { permission, asking, busy, error } = useStore(access);
  useEffect(() => access.start(), [access]);

  const change = (isOn: boolean): void => {
    onChange(isOn);
    if (isOn) void access.check();
  };
  const allow = async (): Promise<void> => {
    if (await access.allow()) onChange(true);
  };

  const isUnsupported = permission === 'unsupported';
  return (
    <View>
      <View
        style={{ minHeight: minTouchTarget, flexDirection: 'row', alignItems: 'center', gap: spacing.sm }}
      >
        <View style={{ flex: 1 }}>
          <View style={{ flexDirection: 'row', alignItems: 'center' }}>
            <Text variant="itemTitle">{t('reminder.alarm.label')}</Text>
            <DeliveryInfo />
          </View>
          <Text variant="bodySmall" tone="muted">
            {deliveryText(value, permission)}
          </Text>
        </View>
        <Toggle value={value} onValueChange={change} accessibilityLabel={t('reminder.alarm.label')} />
      </View>
      {!asking && <ErrorLine text={error} />}
      <SheetPresence value={value && asking}>
        {() => (
          <ConfirmationSheet
            destructive={false}
            title={t(`reminder.alarm.prompt.${isUnsupported ? 'unavailableTitle' : 'allowTitle'}`)}
            confirmLabel={t('common.openSettings')}
            cancelLabel={t('common.notNow')}
            disabled={isUnsupported}
            busy={busy}
            onConfirm={allow}
            onCancel={access.notNow}
          >
            <ConfirmationText>
              {t(`reminder.alarm.prompt.${isUnsupported ? 'appVersion' : 'allowBody'}`)}
            </ConfirmationText>
            <ErrorLine text={error} />
          </ConfirmationSheet>
        )}
      </SheetPresence>
    </View>
  );
};
