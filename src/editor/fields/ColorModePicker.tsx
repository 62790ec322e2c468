import { View } from 'react-native';
import type { EventCategory } from '@/data';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { FieldLabel, Pill, Text } from '@/ui';

type ColorMode = EventCategory['colorMode'];

export interface ColorModePickerProps {
  value: ColorMode;
  onChange: (mode: ColorMode) => void;
}

/** Whether all events of a category look alike or may have colours of their own. */
export const ColorModePicker = ({ value, onChange }: ColorModePickerProps) => (
  <View style={{ gap: spacing.xs }}>
    <FieldLabel>{t('editor.category.colorBehavior')}</FieldLabel>
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: spacing.xs }}>
      <Pill
        label={t('editor.category.colorFixed')}
        selected={value === 'fixed'}
        onPress={() => onChange('fixed')}
      />
      <Pill
        label={t('editor.category.colorCustomizable')}
        selected={value === 'customizable'}
        onPress={() => onChange('customizable')}
      />
    </View>
    <Text variant="bodySmall" tone="muted">
      {t('editor.category.colorBehaviorHint')}
    </Text>
  </View>
);
