import { type PropsWithChildren, useContext, useState } from 'react';
import { View } from 'react-native';
import { SafeAreaFrameContext, SafeAreaInsetsContext } from 'react-native-safe-area-context';

/** Ends a page above the system's bar where it reaches down to it; in a tab the tab bar stands between them. */
export const AboveSystemBar = ({ children }: PropsWithChildren) => {
  const bar = useContext(SafeAreaInsetsContext)?.bottom ?? 0;
  const windowHeight = useContext(SafeAreaFrameContext)?.height ?? 0;
  const [height, setHeight] = useState(0);
  const covered = height === 0 ? 0 : Math.max(0, bar - (windowHeight - height));
  return (
    <View
      style={{ flex: 1, paddingBottom: covered }}
      onLayout={({ nativeEvent }) => setHeight(nativeEvent.layout.height)}
    >
      {children}
    </View>
  );
};
