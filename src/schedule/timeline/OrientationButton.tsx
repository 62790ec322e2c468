import { Pressable, View, type ViewStyle } from 'react-native';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { minTouchTarget } from '@/theme';
import { keepLTR, usePressFeedback } from '@/ui';

const STROKE = 1.4;

const outline = (left: number, top: number, width: number, height: number, radius: number): ViewStyle => ({
  position: 'absolute',
  left,
  top,
  width,
  height,
  borderRadius: radius,
});

const glyphBox: ViewStyle = { ...keepLTR, width: 24, height: 24 };

/** Across the diagonal from the lower left to the upper right: the phones change places. */
const reflected: ViewStyle = { transform: [{ scaleY: -1 }, { rotate: '90deg' }] };

interface OrientationButtonProps {
  /** What the press leads to. */
  target: 'portrait' | 'landscape';
  onPress: () => void;
}

/** Turns the phone's screen. */
export const OrientationButton = ({ target, onPress }: OrientationButtonProps) => {
  const { colors } = usePreferences();
  const { pressed, ...handlers } = usePressFeedback();
  const ground = pressed ? colors.accentSoft : colors.canvas;
  const stroke: ViewStyle = { borderColor: colors.muted, borderWidth: STROKE };
  const arrowhead = (left: number, angle: string): ViewStyle => ({
    position: 'absolute',
    left,
    top: 5.3,
    width: 2.9,
    height: STROKE,
    borderRadius: 0.7,
    backgroundColor: colors.muted,
    transform: [{ rotate: angle }],
  });
  const leadsOut = target === 'portrait';
  return (
    <Pressable
      {...handlers}
      role="button"
      aria-label={t(leadsOut ? 'ui.fullScreen.exit' : 'ui.fullScreen.enter')}
      accessibilityHint={t(leadsOut ? 'ui.fullScreen.exitHint' : 'ui.fullScreen.enterHint')}
      onPress={onPress}
      style={{
        width: minTouchTarget,
        height: minTouchTarget,
        borderRadius: minTouchTarget / 2,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: pressed ? colors.accentSoft : undefined,
      }}
    >
      <View aria-hidden pointerEvents="none" style={[glyphBox, leadsOut && reflected]}>
        <View style={[outline(3, 9.5, 17, 9, 2.5), stroke, { opacity: 0.5 }]} />
        <View style={[outline(1.5, 2.5, 14, 20, 4), { backgroundColor: ground }]} />
        <View style={[outline(3, 4, 11, 17, 2.5), stroke]} />
        <View
          style={{
            position: 'absolute',
            left: 15.75,
            top: 1,
            width: 5.25,
            height: 6,
            borderTopRightRadius: 5.25,
            borderTopWidth: STROKE,
            borderRightWidth: STROKE,
            borderColor: colors.muted,
          }}
        />
        <View style={arrowhead(17.85, '45deg')} />
        <View style={arrowhead(19.85, '-45deg')} />
      </View>
    </Pressable>
  );
};
