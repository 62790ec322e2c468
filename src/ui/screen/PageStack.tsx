import { Stack } from 'expo-router';
import type { ComponentProps } from 'react';
import { usePreferences } from '@/preferences';
import { CoveredPage } from './CoveredPage';
import { PageBoundary } from './PageBoundary';

type StackProps = ComponentProps<typeof Stack>;
type OptionsOf = Extract<StackProps['screenOptions'], (...route: never[]) => unknown>;

interface PageStackProps extends Omit<StackProps, 'screenOptions'> {
  screenOptions?: OptionsOf;
}

/** The pages of a tab, one above the other. */
export const PageStack = ({ screenOptions, ...others }: PageStackProps) => {
  const { colors } = usePreferences();
  return (
    <Stack
      {...others}
      screenLayout={({ children }) => (
        <CoveredPage>
          <PageBoundary>{children}</PageBoundary>
        </CoveredPage>
      )}
      screenOptions={(route) => ({
        headerShown: false,
        contentStyle: { backgroundColor: colors.canvas },
        ...screenOptions?.(route),
      })}
    />
  );
};
