import { lazyPage } from '@/shell';

export default lazyPage(async () => (await import('@/galleries')).ScheduleBrowseGallery);
