import { lazy, Suspense } from 'react';

// Loaded only when it is opened.
const ContinuityGalleryScreen = lazy(async () => ({
  default: (await import('@/galleries')).ContinuityGalleryScreen,
}));

const ContinuityGalleryRoute = () => (
  <Suspense>
    <ContinuityGalleryScreen />
  </Suspense>
);

export default ContinuityGalleryRoute;
