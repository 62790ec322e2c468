import type { PropsWithChildren, ReactNode } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AboveKeyboard } from './AboveKeyboard';

interface EmbeddedSheetProps {
  place: string;
  fillWidth: boolean;
  overlays: ReactNode;
}

/** A sheet laid out in place, as a page of a tab or of a stack. */
export const EmbeddedSheet = ({ overlays, children, ...layout }: PropsWithChildren<EmbeddedSheetProps>) => (
  <View className="flex-1 bg-canvas">
    <AboveKeyboard>
      <Column {...layout}>{children}</Column>
    </AboveKeyboard>
    {overlays}
  </View>
);

const Column = ({ place, fillWidth, children }: PropsWithChildren<Omit<EmbeddedSheetProps, 'overlays'>>) => {
  const { top, bottom } = useSafeAreaInsets();
  return (
    <View
      style={{
        flex: 1,
        width: '100%',
        maxWidth: fillWidth ? undefined : 560,
        alignSelf: 'center',
        paddingTop: top,
        paddingBottom: place === 'stack' ? bottom : 0,
      }}
    >
      {children}
    </View>
  );
};
