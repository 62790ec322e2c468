import { useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { keepLTR, Text } from '@/ui';
import { CODE_LENGTH, codeDigits } from './codeDigits';

interface WelcomeCodeInputProps {
  value: string;
  onChange: (digits: string) => void;
  editable: boolean;
  onSubmit: () => void;
}

const POSITIONS = Array.from({ length: CODE_LENGTH }, (_, position) => position);

/** Six boxes for the digits of a code, under one invisible input that takes the typing. */
export const WelcomeCodeInput = ({ value, onChange, editable, onSubmit }: WelcomeCodeInputProps) => {
  const { colors } = usePreferences();
  const [focused, setFocused] = useState(false);
  const next = focused ? Math.min(value.length, CODE_LENGTH - 1) : undefined;
  return (
    <View style={[keepLTR, { marginVertical: spacing.sm }]}>
      <View aria-hidden style={{ flexDirection: 'row', gap: spacing.xs }}>
        {POSITIONS.map((position) => (
          <View
            key={position}
            style={{
              flex: 1,
              height: 56,
              alignItems: 'center',
              justifyContent: 'center',
              borderRadius: radii.control,
              borderWidth: 1.5,
              borderColor: position === next ? colors.ink : colors.line,
              backgroundColor: colors.surface,
            }}
          >
            <Text variant="title">{value[position] ?? ''}</Text>
          </View>
        ))}
      </View>
      <TextInput
        value={value}
        onChangeText={(typed) => onChange(codeDigits(typed))}
        selection={{ start: value.length, end: value.length }}
        aria-label={t('account.code.inputA11y')}
        editable={editable}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        textContentType="oneTimeCode"
        autoCorrect={false}
        caretHidden
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        onSubmitEditing={onSubmit}
        style={[
          StyleSheet.absoluteFill,
          // The box marks the focus. Browsers ignore the width of their own outline style.
          { color: 'transparent', backgroundColor: 'transparent', outlineStyle: 'solid', outlineWidth: 0 },
        ]}
      />
    </View>
  );
};
