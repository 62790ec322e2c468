import { type PropsWithChildren, useContext, useEffect, useState } from 'react';
import { View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { followKeyboardTop } from '@/platform/keyboard';

/**
 * Ends its content where the on-screen keyboard begins. Nothing is added in a window that the platform has
 * made smaller itself, nor while another one inside does it.
 */
export const AboveKeyboard = ({ active = true, children }: PropsWithChildren<{ active?: boolean }>) => {
  const insets = useContext(SafeAreaInsetsContext);
  const [height, setHeight] = useState(0);
  const [shownTop, setShownTop] = useState<number | null>(null);
  useEffect(() => followKeyboardTop(setShownTop), []);

  const keyboardTop = active ? shownTop : null;
  const covered = keyboardTop === null ? 0 : Math.max(0, height - keyboardTop);
  // The keyboard also covers the system bar that the bottom inset keeps free.
  const left = insets && keyboardTop !== null ? { ...insets, bottom: 0 } : insets;
  return (
    <View
      style={{ flex: 1, paddingBottom: covered }}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      <SafeAreaInsetsContext value={left}>{children}</SafeAreaInsetsContext>
    </View>
  );
};
