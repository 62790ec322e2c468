import type { PropsWithChildren } from 'react';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { PreferencesProvider } from '@/preferences';
import { HeaderIndicatorContext } from '@/ui/screen';
import { ThemeSurface } from '@/ui/theme-surface';

const metrics = {
  frame: { x: 0, y: 0, width: 390, height: 844 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};

/** What the root layout gives to every screen: `render(<Screen />, { wrapper: AppWindow })`. */
export const AppWindow = ({ children }: PropsWithChildren) => (
  <GestureHandlerRootView style={{ flex: 1 }}>
    <SafeAreaProvider initialMetrics={metrics}>
      <PreferencesProvider>
        <HeaderIndicatorContext value={null}>
          <ThemeSurface>{children}</ThemeSurface>
        </HeaderIndicatorContext>
      </PreferencesProvider>
    </SafeAreaProvider>
  </GestureHandlerRootView>
);

/** Gives the light DOM's window a size, which it lacks by itself. */
export const sizeWindow = (width: number, height: number): void => {
  const { documentElement } = document;
  Object.defineProperty(documentElement, 'clientWidth', { value: width, configurable: true });
  Object.defineProperty(documentElement, 'clientHeight', { value: height, configurable: true });
  window.dispatchEvent(new Event('resize'));
};

sizeWindow(390, 844);
