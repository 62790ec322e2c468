import { View } from 'react-native';
import { usePreferences } from '@/preferences';
import { spacing } from '@/theme';
import { LabelledValue, type LabelledValueProps } from './LabelledValue';

interface LabelledRowProps extends LabelledValueProps {
  separator: boolean;
}

export const LabelledRow = ({ separator, ...texts }: LabelledRowProps) => {
  const { colors } = usePreferences();
  return (
    <View
      style={{
        flexDirection: 'row',
        paddingVertical: spacing.sm,
        borderTopWidth: separator ? 1 : 0,
        borderTopColor: colors.line,
      }}
    >
      <LabelledValue {...texts} />
    </View>
  );
};
