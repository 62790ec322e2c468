import { minTouchTarget } from '@/theme';
import { PressableOpacity, Text } from '@/ui';

interface ShowAllControlProps {
  label: string;
  onPress: () => void;
}

/** Ends a list that was cut short. */
export const ShowAllControl = ({ label, onPress }: ShowAllControlProps) => (
  <PressableOpacity
    role="button"
    onPress={onPress}
    style={{ minHeight: minTouchTarget, justifyContent: 'center' }}
  >
    <Text variant="label">{label}</Text>
  </PressableOpacity>
);
