import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { AgentBuddy } from '@/mascot';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii, spacing } from '@/theme';
import { IconButton, PressableOpacity, Text } from '@/ui';

interface HeaderPillProps {
  label: string;
  disabled?: boolean;
  onPress: () => void;
}

const HeaderPill = ({ label, disabled = false, onPress, children }: PropsWithChildren<HeaderPillProps>) => {
  const { colors } = usePreferences();
  return (
    <PressableOpacity
      role="button"
      aria-label={label}
      aria-disabled={disabled}
      disabled={disabled}
      onPress={onPress}
      style={{
        minHeight: minTouchTarget,
        flexDirection: 'row',
        alignItems: 'center',
        gap: 6,
        paddingHorizontal: 14,
        borderWidth: 1,
        borderColor: colors.line,
        borderRadius: radii.pill,
      }}
    >
      {children}
    </PressableOpacity>
  );
};

interface WideHeaderActionsProps {
  canGoToday: boolean;
  onToday: () => void;
  onSearch: () => void;
  onAskZolvi: () => void;
}

/** What a wide window's header offers besides adding. */
export const WideHeaderActions = (props: WideHeaderActionsProps) => {
  const { canGoToday, onToday, onSearch, onAskZolvi } = props;
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.xs }}>
      <HeaderPill label={t('schedule.header.goToToday')} disabled={!canGoToday} onPress={onToday}>
        <Text variant="buttonCompact" tone={canGoToday ? 'ink' : 'muted'}>
          {t('schedule.header.today')}
        </Text>
      </HeaderPill>
      <IconButton name="search" variant="header" label={t('schedule.header.search')} onPress={onSearch} />
      <HeaderPill label={t('zolvi.open')} onPress={onAskZolvi}>
        <AgentBuddy size={22} />
        <Text variant="buttonCompact">{t('zolvi.open')}</Text>
      </HeaderPill>
    </View>
  );
};
