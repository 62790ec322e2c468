import type { ReactNode } from 'react';
import { View } from 'react-native';
import { spacing } from '@/theme';

/** One part of a form, with the room below it that text fields have. */
export const FormPart = ({ children }: { children: ReactNode }) => (
  <View style={{ marginBottom: spacing.sm, gap: spacing.xxs }}>{children}</View>
);
