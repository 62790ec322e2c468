import { useNavigation } from 'expo-router';
import { useEffect } from 'react';
import { useStableCallback } from '../useStableCallback';

interface TabNavigation {
  addListener(event: 'tabPress', listener: () => void): () => void;
  isFocused(): boolean;
}

/** Acts on a press on the tab of the screen that already shows. */
export function useTabReselect(onReselect: () => void): void {
  const navigation = useNavigation<TabNavigation>();
  const reselect = useStableCallback(onReselect);
  useEffect(
    () =>
      navigation.addListener('tabPress', () => {
        if (navigation.isFocused()) reselect();
      }),
    [navigation, reselect],
  );
}
