import { useState } from 'react';
import { t } from '@/i18n';
import { IconButton } from '../buttons';
import { Field, type FieldProps } from '../page';

interface PasswordFieldProps extends FieldProps {
  visibleByDefault?: boolean;
}

/** A field for a password that can be shown and hidden. */
export const PasswordField = ({ visibleByDefault = false, ...field }: PasswordFieldProps) => {
  const [shown, setShown] = useState(visibleByDefault);
  return (
    <Field
      {...field}
      secureTextEntry={!shown}
      autoCapitalize="none"
      autoCorrect={false}
      trailing={
        <IconButton
          name={shown ? 'eye-off' : 'eye'}
          label={t(shown ? 'account.password.hide' : 'account.password.show')}
          onPress={() => setShown(!shown)}
        />
      }
    />
  );
};
