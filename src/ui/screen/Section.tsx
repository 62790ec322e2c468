import type { PropsWithChildren } from 'react';
import { View } from 'react-native';
import { spacing } from '@/theme';
import { Text } from '../text';

/** A part of the screen under its heading. */
export const Section = ({ title, children }: PropsWithChildren<{ title: string }>) => (
  <View style={{ gap: spacing.sm }}>
    <Text variant="heading" role="heading">
      {title}
    </Text>
    {children}
  </View>
);
