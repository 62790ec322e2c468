import { useWindowDimensions } from 'react-native';

/** From this text size on, what stands side by side would leave no room for words. */
const STACKED_SCALE = 1.3;

/** Whether the user has the system write so large that blocks stack what they else show side by side. */
export const useLargeText = (): boolean => useWindowDimensions().fontScale >= STACKED_SCALE;
