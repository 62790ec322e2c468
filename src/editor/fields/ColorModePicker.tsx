import { View } from 'react-native';
import type { EventCategory } from '@/data';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { FieldLabel, Text } from '@/ui';
import { PillChoice } from '../choices/PillChoice';

type ColorMode = EventCategory['colorMode'];

interface ColorModePickerProps {
  value: ColorMode;
  onChange: (mode: ColorMode) => void;
}

/** Whether all events of a category look alike or may have colours of their own. */
export const ColorModePicker = ({ value, onChange }: ColorModePickerProps) => (
  <View style={{ gap: spacing.xs }}>
    <FieldLabel>{t('editor.category.colorBehavior')}</FieldLabel>
    <PillChoice<ColorMode>
      value={value}
      options={[
        { value: 'fixed', label: t('editor.category.colorFixed') },
        { value: 'customizable', label: t('editor.category.colorCustomizable') },
      ]}
      onChange={onChange}
    />
    <Text variant="bodySmall" tone="muted">
      {t('editor.category.colorBehaviorHint')}
    </Text>
  </View>
);
