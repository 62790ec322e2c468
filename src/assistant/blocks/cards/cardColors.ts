import { isCategoryColorId } from '@/data';
import type { AssistantScheduleRecord, B2Card, SyncCategory } from '@/data/schemas';
import { type ColorPreset, categoryColorPresets, reminderColors, uncategorizedColors } from '@/theme';

type Coloured = Pick<AssistantScheduleRecord, 'itemType' | 'colorId'>;

/** The colour that an event has of its own, where its category leaves it the choice. */
export const ownColor = (item: Coloured, category: SyncCategory | null | undefined): ColorPreset | null =>
  item.itemType === 'event' &&
  isCategoryColorId(item.colorId) &&
  (!category || category.colorMode === 'customizable')
    ? categoryColorPresets[item.colorId]
    : null;

export const categoryColor = (category: SyncCategory | null | undefined): ColorPreset =>
  category ? categoryColorPresets[category.colorId] : uncategorizedColors;

/** The colours by which a card is told from others. */
export function cardColors(card: B2Card): ColorPreset {
  if (card.kind !== 'event') return categoryColorPresets.sage;
  const { value, category } = card;
  if (value.itemType === 'reminder') return reminderColors;
  return ownColor(value, category) ?? categoryColor(category);
}
