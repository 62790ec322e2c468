import { useWindowDimensions } from 'react-native';

/** From this growth of the system's texts on, what else stands side by side needs lines of its own. */
const LARGE_TEXT = 1.3;

/** Whether the user has the system write so large that there is no room for texts beside each other. */
export const useLargeText = (): boolean => useWindowDimensions().fontScale >= LARGE_TEXT;
