import { isCategoryColorId } from '@/data';
import { type ColorPreset, categoryColorPresets, uncategorizedColors } from '@/theme';
import type { BlockOf } from '../../presentation/replyTypes';
import type { SummaryBar, SummaryBarPart } from '../../presentation/summary';

const presetOf = (colorId: string | undefined): ColorPreset | null =>
  isCategoryColorId(colorId) ? categoryColorPresets[colorId] : null;

/** The colours of a bar that is all one; null for the muted one. */
export const barPreset = (
  { colorId, group }: BlockOf<'summary'>,
  bar: Pick<SummaryBar, 'colorId'>,
): ColorPreset | null =>
  group === 'category' ? (presetOf(bar.colorId) ?? uncategorizedColors) : presetOf(colorId);

/** The colours of a bar's part or of a legend's entry; what has no category has no key. */
export const partPreset = ({ key, colorId }: Pick<SummaryBarPart, 'key' | 'colorId'>): ColorPreset | null =>
  presetOf(colorId) ?? (key === '' ? uncategorizedColors : null);
