import { View } from 'react-native';
import Animated, { FadeIn, FadeOut } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { radii, spacing } from '@/theme';
import { motion } from '../motion';
import { Text } from '../text';
import { useSizeClass } from '../theme-surface';
import { toastBottom } from './toastPlace';

export interface Toast {
  message: string;
  /** Tells one toast from the next, also when both say the same. */
  key: number;
}

const enter = FadeIn.duration(motion.appear);
const leave = FadeOut.duration(motion.appear);

interface ToastViewProps {
  toast: Toast | null;
  /** Where buttons lie at its usual place. */
  atTop?: boolean;
}

export const ToastView = ({ toast, atTop = false }: ToastViewProps) => {
  const { top, bottom } = useSafeAreaInsets();
  const sizeClass = useSizeClass();
  const place = atTop ? { top: top + spacing.xs } : { bottom: toastBottom(bottom, sizeClass) };
  return (
    <View pointerEvents="none" style={{ position: 'absolute', left: 24, right: 24, height: 0, ...place }}>
      {toast && (
        // An old message fades out in the place where the new one fades in.
        <Animated.View
          key={toast.key}
          entering={enter}
          exiting={leave}
          style={{
            position: 'absolute',
            left: 0,
            right: 0,
            alignItems: 'center',
            ...(atTop ? { top: 0 } : { bottom: 0 }),
          }}
        >
          <View
            className="bg-accent"
            style={{
              maxWidth: 480,
              borderRadius: radii.control,
              paddingHorizontal: spacing.lg,
              paddingVertical: spacing.sm,
            }}
          >
            <Text variant="body" tone="onAccent" style={{ textAlign: 'center' }}>
              {toast.message}
            </Text>
          </View>
        </Animated.View>
      )}
    </View>
  );
};
