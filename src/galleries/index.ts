export { ScheduleBrowseGallery } from './browse/ScheduleBrowseGallery';
export { ContinuityGalleryScreen } from './continuity/ContinuityGalleryScreen';
export { UiGalleryScreen } from './kit/UiGalleryScreen';
export { MipoGallery } from './MipoGallery';
export { ReplyCardsGallery } from './replies/ReplyCardsGallery';
