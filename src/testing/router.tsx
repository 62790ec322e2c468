import type { PropsWithChildren } from 'react';

/** Stands in for the screen router in component tests: it records where the screen wants to go. */
export const visited: string[] = [];

const go = (to: string | { pathname: string }): void => {
  visited.push(typeof to === 'string' ? to : to.pathname);
};

export const router = {
  push: go,
  replace: go,
  navigate: go,
  dismissTo: go,
  back: () => go('back'),
  canGoBack: () => true,
  setParams: () => undefined,
};

export const useRouter = () => router;
export const usePathname = () => '/';
export const useLocalSearchParams = () => ({});
export const useIsFocused = () => true;
export const useFocusEffect = () => undefined;
export const Link = ({ children }: PropsWithChildren) => children;
