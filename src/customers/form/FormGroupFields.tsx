import { useState } from 'react';
import { View } from 'react-native';
import { cformFieldMax, LONG_FIELDS } from '@/data/schemas';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget, spacing } from '@/theme';
import { Field, Icon, PressableOpacity, Text } from '@/ui';
import { fieldLabel } from '../cform/cformRows';
import type { CustomerFormValues, FormGroup } from './formValues';

interface FormGroupFieldsProps {
  group: FormGroup;
  values: CustomerFormValues;
  editable: boolean;
  onChange: (values: Partial<CustomerFormValues>) => void;
}

const LONG_HEIGHT = 72;

/** Fields that fold up under their title; open at first where anything is filled in. */
export const FormGroupFields = ({ group, values, editable, onChange }: FormGroupFieldsProps) => {
  const { colors } = usePreferences();
  const [open, setOpen] = useState(() => group.fields.some((field) => values[field].trim() !== ''));
  return (
    <View style={{ borderTopWidth: 1, borderTopColor: colors.line }}>
      <PressableOpacity
        role="button"
        aria-expanded={open}
        onPress={() => setOpen(!open)}
        style={{
          minHeight: minTouchTarget,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'space-between',
        }}
      >
        <Text variant="heading" role="heading">
          {t(group.title)}
        </Text>
        <Icon name={open ? 'chevron-up' : 'chevron-down'} color={colors.muted} />
      </PressableOpacity>
      {open && (
        <View style={{ paddingTop: spacing.xs }}>
          {group.hint && (
            <Text variant="bodySmall" tone="muted" style={{ marginBottom: spacing.sm }}>
              {t(group.hint)}
            </Text>
          )}
          {group.fields.map((field) => (
            <Field
              key={field}
              compact
              label={fieldLabel(field)}
              editable={editable}
              value={values[field]}
              onChangeText={(text) => onChange({ [field]: text })}
              maxLength={cformFieldMax(field)}
              {...(LONG_FIELDS.has(field) && {
                multiline: true,
                style: { minHeight: LONG_HEIGHT, textAlignVertical: 'top' },
              })}
            />
          ))}
        </View>
      )}
    </View>
  );
};
