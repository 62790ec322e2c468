import { type ComponentType, lazy, Suspense } from 'react';

/** A route's page whose code is loaded only when it is opened. */
export const lazyPage = (load: () => Promise<ComponentType>): ComponentType => {
  const Page = lazy(async () => ({ default: await load() }));
  return () => (
    <Suspense>
      <Page />
    </Suspense>
  );
};
