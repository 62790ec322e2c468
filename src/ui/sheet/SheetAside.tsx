import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import { spacing } from '@/theme';

export interface AsideSize {
  width: number;
  height: number;
}

/** The side column of a wide card; it draws once it knows its size. */
export const SheetAside = ({ render }: { render: (size: AsideSize) => ReactNode }) => {
  const [size, setSize] = useState<AsideSize | null>(null);
  return (
    <View
      style={{
        width: '45%',
        paddingStart: spacing.xl,
        paddingTop: spacing.xs,
        paddingBottom: spacing.xl,
      }}
    >
      <View
        style={{ flex: 1 }}
        onLayout={({ nativeEvent: { layout } }) => setSize({ width: layout.width, height: layout.height })}
      >
        {size && render(size)}
      </View>
    </View>
  );
};
