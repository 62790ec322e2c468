import { Pressable } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { usePreferences } from '@/preferences';
import { minTouchTarget, radii } from '@/theme';
import {
  Icon,
  type IconName,
  motion,
  reduceMotionFor,
  Text,
  usePressFeedback,
  useSystemReducedMotion,
} from '@/ui';

/** Alphas, appended to colours of six digits. */
const [GROUND, PRESSED_GROUND, BORDER] = ['99', 'E6', '33'];

interface FloatingScheduleActionProps {
  name: IconName;
  label: string;
  text?: string;
  top?: number;
  bottom?: number;
  onPress: () => void;
}

/** A translucent button over the schedule. */
export const FloatingScheduleAction = (props: FloatingScheduleActionProps) => {
  const { name, label, text, top, bottom, onPress } = props;
  const { colors } = usePreferences();
  const { pressed, ...handlers } = usePressFeedback();
  const reduceMotion = reduceMotionFor(useSystemReducedMotion());
  return (
    <Animated.View
      entering={FadeIn.duration(motion.appear).reduceMotion(reduceMotion)}
      exiting={FadeOut.duration(motion.appear).reduceMotion(reduceMotion)}
      style={{ position: 'absolute', top, bottom, end: 14 }}
    >
      <Pressable
        {...handlers}
        role="button"
        aria-label={label}
        onPress={onPress}
        style={{
          height: minTouchTarget,
          minWidth: minTouchTarget,
          paddingHorizontal: text ? 14 : 0,
          flexDirection: 'row',
          alignItems: 'center',
          justifyContent: 'center',
          gap: 7,
          borderRadius: radii.pill,
          borderWidth: 0.5,
          borderColor: `${colors.ink}${BORDER}`,
          backgroundColor: pressed ? `${colors.accentSoft}${PRESSED_GROUND}` : `${colors.canvas}${GROUND}`,
        }}
      >
        <Icon name={name} size={text ? 16 : 25} />
        {text && (
          <Text variant="label" style={{ fontWeight: '700' }}>
            {text}
          </Text>
        )}
      </Pressable>
    </Animated.View>
  );
};
