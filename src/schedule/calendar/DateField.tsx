import { useEffect, useRef } from 'react';
import { Pressable, TextInput, View } from 'react-native';
import Animated, {
  cancelAnimation,
  Easing,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { Icon, keepLTR, reduceMotionFor, Text } from '@/ui';
import { formatDateDigits } from './dateDigits';

const BLINK = 530;
const DIGITS = 8;
const digitStyle = { fontSize: 15, lineHeight: 20, letterSpacing: 0.4, fontWeight: '600' } as const;

const Caret = ({ reduced }: { reduced: boolean }) => {
  const { colors } = usePreferences();
  const blink = useSharedValue(1);
  useEffect(() => {
    blink.set(1);
    if (!reduced) {
      const leg = withTiming(0, {
        duration: BLINK,
        easing: Easing.linear,
        reduceMotion: reduceMotionFor(false),
      });
      blink.set(withRepeat(leg, -1, true, undefined, reduceMotionFor(false)));
    }
    return () => cancelAnimation(blink);
  }, [reduced, blink]);
  const shown = useAnimatedStyle(() => ({ opacity: blink.get() > 0.5 ? 1 : 0 }));
  return (
    <Animated.View
      style={[
        { width: 2, height: 20, marginHorizontal: 1, borderRadius: 1, backgroundColor: colors.ink },
        shown,
      ]}
    />
  );
};

interface DateFieldProps {
  digits: string;
  invalid: boolean;
  complete: boolean;
  reduced: boolean;
  onChange: (digits: string) => void;
  onClear: () => void;
  onSubmit: () => void;
}

/** A date typed as digits into a mask. */
export const DateField = (props: DateFieldProps) => {
  const { digits, invalid, complete, reduced, onChange, onClear, onSubmit } = props;
  const { colors } = usePreferences();
  const input = useRef<TextInput>(null);
  const { typed, rest } = formatDateDigits(digits);
  return (
    <Pressable
      accessible={false}
      tabIndex={-1}
      onPress={() => input.current?.focus()}
      style={{
        flex: 1,
        minWidth: 0,
        height: 36,
        flexDirection: 'row',
        alignItems: 'center',
        paddingHorizontal: 10,
        borderRadius: 12,
        borderWidth: 1.5,
        borderColor: invalid ? colors.danger : colors.accentSoft,
        backgroundColor: colors.accentSoft,
      }}
    >
      <View
        aria-hidden
        pointerEvents="none"
        style={[keepLTR, { flex: 1, flexDirection: 'row', alignItems: 'center' }]}
      >
        <Text style={[digitStyle, { color: invalid ? colors.danger : colors.ink }]}>{typed}</Text>
        {!complete && !invalid && <Caret reduced={reduced} />}
        <Text style={[digitStyle, { color: colors.muted, opacity: 0.55 }]}>{rest}</Text>
      </View>
      <TextInput
        ref={input}
        autoFocus
        value={digits}
        onChangeText={(text) => onChange(text.replace(/[^0-9]/g, '').slice(0, DIGITS))}
        onSubmitEditing={onSubmit}
        submitBehavior="submit"
        inputMode="numeric"
        maxLength={DIGITS}
        caretHidden
        contextMenuHidden
        aria-label={
          typed ? t('schedule.goToDate.fieldA11y', { typed }) : t('schedule.goToDate.fieldEmptyA11y')
        }
        accessibilityHint={t('schedule.goToDate.fieldHint')}
        style={{
          position: 'absolute',
          top: 0,
          bottom: 0,
          left: 0,
          right: 0,
          opacity: 0.02,
          color: 'transparent',
        }}
      />
      {digits !== '' && (
        <Pressable
          role="button"
          aria-label={t('schedule.goToDate.clear')}
          hitSlop={11}
          onPress={() => {
            onClear();
            input.current?.focus();
          }}
          style={{ padding: 6 }}
        >
          <Icon name="x" size={14} color={colors.muted} />
        </Pressable>
      )}
    </Pressable>
  );
};
