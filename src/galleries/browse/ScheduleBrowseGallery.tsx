import { useCategories, useDays, useSchedule } from '@/data';
import { usePreferences } from '@/preferences';
import { browseSamples } from './browseSamples';

/** Works out a crowded day beside the user's own; draws nothing yet. */
export const ScheduleBrowseGallery = () => {
  const { zone } = usePreferences();
  const { categories } = useCategories();
  const { events } = useSchedule();
  const { days } = useDays();
  browseSamples({ categories, events, days }, zone);
  return null;
};
