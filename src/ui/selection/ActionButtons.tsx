import { View } from 'react-native';
import { spacing } from '@/theme';
import { Button, type ButtonProps } from '../buttons';

export interface SideAction extends Omit<ButtonProps, 'children' | 'secondary' | 'compact' | 'fill'> {
  label: string;
  primary?: boolean;
}

interface ActionButtonsProps {
  leading: SideAction;
  trailing: SideAction;
}

/** Two buttons side by side. */
export const ActionButtons = ({ leading, trailing }: ActionButtonsProps) => (
  <View style={{ flexDirection: 'row', gap: spacing.sm }}>
    {[leading, trailing].map(({ label, primary = false, ...button }) => (
      <Button key={label} {...button} compact fill secondary={!primary}>
        {label}
      </Button>
    ))}
  </View>
);
