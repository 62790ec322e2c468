import { lazy, Suspense } from 'react';

// Loaded only when it is opened.
const UiGalleryScreen = lazy(async () => ({
  default: (await import('@/galleries')).UiGalleryScreen,
}));

const UiGalleryRoute = () => (
  <Suspense>
    <UiGalleryScreen />
  </Suspense>
);

export default UiGalleryRoute;
