import { lazy, Suspense } from 'react';

// Loaded only when it is opened.
const ScheduleBrowseGallery = lazy(async () => ({
  default: (await import('@/galleries')).ScheduleBrowseGallery,
}));

const ScheduleBrowseQARoute = () => (
  <Suspense>
    <ScheduleBrowseGallery />
  </Suspense>
);

export default ScheduleBrowseQARoute;
