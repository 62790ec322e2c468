import { View } from 'react-native';
import { dayIcons } from '@/core';
import { iconLabel } from '@/dayArt';
import { t } from '@/i18n';
import { selectedState } from '@/platform/selectedState';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Icon, PressableOpacity, SelectionCard, Text } from '@/ui';
import type { StepProps } from './FormStep';

const TILE = 56;

export const IconStep = ({ flow, state: { day } }: StepProps) => {
  const { colors } = usePreferences();
  const choose = (icon: string | null): void => {
    flow.patch({ icon });
    flow.go('form');
  };
  return (
    <View style={{ gap: spacing.md }}>
      <Text variant="heading" role="heading">
        {t('days.editor.icon.heading')}
      </Text>
      <SelectionCard label={t('days.editor.noIcon')} selected={!day.icon} onPress={() => choose(null)}>
        <Text variant="itemTitle">{t('days.editor.noIcon')}</Text>
      </SelectionCard>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
        {dayIcons.map((icon) => {
          const selected = icon === day.icon;
          return (
            <PressableOpacity
              key={icon}
              role="button"
              aria-label={iconLabel(icon)}
              {...selectedState(selected)}
              onPress={() => choose(icon)}
              style={{
                width: TILE,
                height: TILE,
                borderRadius: radii.control,
                alignItems: 'center',
                justifyContent: 'center',
                backgroundColor: selected ? colors.accent : colors.accentSoft,
              }}
            >
              <Icon name={icon} size={22} color={selected ? colors.onAccent : colors.ink} />
            </PressableOpacity>
          );
        })}
      </View>
    </View>
  );
};
