import type { ReactNode } from 'react';
import { View } from 'react-native';
import { minTouchTarget } from '@/theme';
import { Text, TextButton } from '@/ui';

interface PageSectionProps {
  title: string;
  action?: { label: string; onPress: () => void };
  children: ReactNode;
}

/** A part of the page under its title, which may offer an action. */
export const PageSection = ({ title, action, children }: PageSectionProps) => (
  <View>
    <View
      style={{
        minHeight: minTouchTarget,
        flexDirection: 'row',
        alignItems: 'center',
        justifyContent: 'space-between',
      }}
    >
      <Text variant="heading" role="heading" style={{ flexShrink: 1 }}>
        {title}
      </Text>
      {action && <TextButton onPress={action.onPress}>{action.label}</TextButton>}
    </View>
    {children}
  </View>
);
