import { usePreferences } from '@/preferences';
import { swatches } from './kitSamples';

/** Prepares the samples of the kit; draws nothing yet. */
export const UiGalleryScreen = () => {
  const { dark } = usePreferences();
  swatches(dark ? 'dark' : 'light');
  return null;
};
