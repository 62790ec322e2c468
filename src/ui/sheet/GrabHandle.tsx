import { View } from 'react-native';

/** The small bar that shows that a sheet can be pulled. */
export const GrabHandle = () => (
  <View className="items-center pt-2">
    <View className="h-1 w-10 rounded-full bg-line" />
  </View>
);
