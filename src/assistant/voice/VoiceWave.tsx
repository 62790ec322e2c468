import { useEffect, useState } from 'react';
import { View } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { t } from '@/i18n';
import { usePreferences } from '@/preferences';
import { radii } from '@/theme';
import { reduceMotionFor, useSystemReducedMotion } from '@/ui';
import { voiceWaveBarCount, voiceWaveLevel } from './voiceWaveShape';

const HEIGHT = 32;
const FIRST_COUNT = 40;
const HEIGHTS = [12, 20, 28, 18, 32, 22, 26, 16];
const STILL = 0.35;
const FIRST_LEVEL = 0.15;
const timing = {
  duration: 150,
  easing: Easing.bezier(0.23, 1, 0.32, 1),
  reduceMotion: reduceMotionFor(false),
};

/** Shows that speech is heard. All bars share one movement, which runs on the UI thread. */
export const VoiceWave = ({ metering }: { metering: number | undefined }) => {
  const { colors } = usePreferences();
  const reduced = useSystemReducedMotion();
  const [count, setCount] = useState(FIRST_COUNT);
  const level = useSharedValue(FIRST_LEVEL);
  useEffect(() => {
    level.set(reduced ? STILL : withTiming(voiceWaveLevel(metering), timing));
  }, [metering, reduced, level]);
  const scaled = useAnimatedStyle(() => ({ transform: [{ scaleY: level.get() }] }));
  return (
    <View
      role="img"
      aria-label={t('assistant.voice.recordingA11y')}
      onLayout={({ nativeEvent }) => setCount(voiceWaveBarCount(nativeEvent.layout.width))}
      style={{ height: HEIGHT, overflow: 'hidden' }}
    >
      <Animated.View
        style={[
          { height: HEIGHT, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
          scaled,
        ]}
      >
        {Array.from({ length: count }, (_, bar) => bar).map((bar) => (
          <View
            key={bar}
            style={{
              width: 3,
              height: HEIGHTS[bar % HEIGHTS.length],
              borderRadius: radii.pill,
              backgroundColor: colors.ink,
            }}
          />
        ))}
      </Animated.View>
    </View>
  );
};
