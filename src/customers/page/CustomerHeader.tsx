import { View } from 'react-native';
import { CustomerAvatar, stageLabel } from '@/customerBook';
import type { Customer } from '@/data/schemas';
import { t } from '@/i18n';
import { spacing } from '@/theme';
import { BadgeButton, PressableOpacity, Text } from '@/ui';

/** An age as it was typed, or with its unit where that is only a number. */
export function ageText(age: string): string {
  const typed = age.trim();
  return /^\d+$/.test(typed) ? t('customers.age', { age: typed }) : typed;
}

interface CustomerHeaderProps {
  customer: Customer;
  onPhoto: () => void;
  onStage: () => void;
}

export const CustomerHeader = ({ customer, onPhoto, onStage }: CustomerHeaderProps) => {
  const { id, name, photoAt, stage, region, age } = customer;
  const detail = [region.trim(), ageText(age)].filter(Boolean).join(' · ');
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: spacing.md }}>
      <PressableOpacity role="button" aria-label={t('customers.photo.a11y', { name })} onPress={onPhoto}>
        <CustomerAvatar large id={id} name={name} photoAt={photoAt} />
      </PressableOpacity>
      <View
        style={{
          flex: 1,
          minWidth: 0,
          flexDirection: 'row',
          flexWrap: 'wrap',
          alignItems: 'center',
          columnGap: spacing.sm,
        }}
      >
        <BadgeButton
          label={stageLabel(stage)}
          accessibilityLabel={t('customers.stage.a11y', { stage: stageLabel(stage) })}
          onPress={onStage}
        />
        {detail !== '' && (
          <Text variant="bodySmall" tone="muted" userContent>
            {detail}
          </Text>
        )}
      </View>
    </View>
  );
};
