import { Stack } from 'expo-router';
import type { ComponentProps } from 'react';
import { usePreferences } from '@/preferences';
import { CoveredPage } from './CoveredPage';

type StackProps = ComponentProps<typeof Stack>;
type OptionsOf = Extract<StackProps['screenOptions'], (...route: never[]) => unknown>;

export interface PageStackProps extends Omit<StackProps, 'screenOptions'> {
  screenOptions?: OptionsOf;
}

/** The pages of a tab, one above the other. */
export const PageStack = ({ screenOptions, ...others }: PageStackProps) => {
  const { colors } = usePreferences();
  return (
    <Stack
      {...others}
      screenLayout={({ children }) => <CoveredPage>{children}</CoveredPage>}
      screenOptions={(route) => ({
        headerShown: false,
        contentStyle: { backgroundColor: colors.canvas },
        ...screenOptions?.(route),
      })}
    />
  );
};
