import { ScrollView } from 'react-native';
import type { MatterDay } from '@/core';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, pageGutter, radii, spacing } from '@/theme';
import { Icon, PressableOpacity, Text } from '@/ui';
import { DAY_TEMPLATES } from '../dayTemplates';

/** Beginnings for a new day; they leave alone what was typed. */
export const TemplateChips = ({ onChoose }: { onChoose: (fields: Partial<MatterDay>) => void }) => {
  const { colors } = usePreferences();
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={{ marginHorizontal: -pageGutter, flexGrow: 0 }}
      contentContainerStyle={{ gap: spacing.xs, paddingHorizontal: pageGutter }}
    >
      {DAY_TEMPLATES.map(({ labelKey, fields }) => (
        <PressableOpacity
          key={labelKey}
          role="button"
          onPress={() => onChoose(fields)}
          style={{
            minHeight: minTouchTarget,
            flexDirection: 'row',
            alignItems: 'center',
            gap: 6,
            paddingHorizontal: 14,
            borderRadius: radii.pill,
            backgroundColor: colors.accentSoft,
          }}
        >
          <Icon name={fields.icon} size={14} />
          <Text variant="label">{t(labelKey)}</Text>
        </PressableOpacity>
      ))}
    </ScrollView>
  );
};
