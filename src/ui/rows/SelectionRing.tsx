import { View } from 'react-native';
import { usePreferences } from '@/preferences';

interface SelectionRingProps {
  radius: number;
  outsetX?: number;
  outset?: number;
}

/** An outline over its parent that marks it as the selected one. */
export const SelectionRing = ({ radius, outsetX = 0, outset = 0 }: SelectionRingProps) => {
  const { colors } = usePreferences();
  const side = -(outset + outsetX);
  return (
    <View
      pointerEvents="none"
      style={{
        position: 'absolute',
        top: -outset,
        bottom: -outset,
        start: side,
        end: side,
        borderRadius: radius,
        borderWidth: 2,
        borderColor: colors.ink,
      }}
    />
  );
};
