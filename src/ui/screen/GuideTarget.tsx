import type { PropsWithChildren } from 'react';
import { type StyleProp, View, type ViewProps, type ViewStyle } from 'react-native';

interface GuideTargetProps {
  id?: string;
  style?: StyleProp<ViewStyle>;
  pointerEvents?: ViewProps['pointerEvents'];
}

/** Marks a place of a screen that can be measured: it always has a view of its own. */
export const GuideTarget = ({ style, pointerEvents, children }: PropsWithChildren<GuideTargetProps>) => (
  <View collapsable={false} style={style} pointerEvents={pointerEvents}>
    {children}
  </View>
);
