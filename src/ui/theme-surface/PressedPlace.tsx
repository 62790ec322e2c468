import { View } from 'react-native';
import { useStore } from '@/state';
import { minTouchTarget } from '@/theme';
import { coveredPlace } from './lastPress';

/** Takes the second tap of a double one where it would press what the first has made room for. */
export const PressedPlace = () => {
  const place = useStore(coveredPlace);
  if (!place) return null;
  const [left, top] = [place.x - minTouchTarget / 2, place.y - minTouchTarget / 2];
  return (
    <View
      // The phone would leave out a view that shows nothing, and the tap would pass.
      collapsable={false}
      style={{ position: 'absolute', left, top, width: minTouchTarget, height: minTouchTarget }}
    />
  );
};
