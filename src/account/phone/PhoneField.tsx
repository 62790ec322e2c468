import { t } from '@/i18n';
import { spacing } from '@/theme';
import { Field, type FieldProps, Text } from '@/ui';
import { phoneHint } from './fieldRules';

/** The field for a mobile number, with a hint once a typed number is wrong. */
export const PhoneField = (
  props: Pick<
    FieldProps,
    'value' | 'onChangeText' | 'onSubmitEditing' | 'submitBehavior' | 'autoFocus' | 'ref'
  >,
) => {
  const hint = phoneHint(props.value ?? '');
  return (
    <>
      <Field
        {...props}
        label={t('phoneAuth.profile.phone')}
        placeholder={t('phoneAuth.profile.phonePlaceholder')}
        keyboardType="phone-pad"
        autoComplete="tel"
        maxLength={13}
      />
      {hint ? (
        <Text variant="bodySmall" tone="danger" role="alert" style={{ marginTop: -spacing.md }}>
          {hint}
        </Text>
      ) : null}
    </>
  );
};
