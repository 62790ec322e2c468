import type { ClockFormat } from '@/core';
import type { B2Block, B2ChoiceOption, B2Slot } from '@/data/schemas';
import { t } from '@/i18n';
import { shortDate, timeRange } from './wording';

/** The times that a reply offers; once an option is chosen or on its way, only that one's. */
export const choiceSlots = (blocks: readonly B2Block[], sendingOptionId?: string): B2Slot[] =>
  blocks.flatMap((block) => {
    if (block.type !== 'choice') return [];
    const chosen = block.selected ?? sendingOptionId;
    return block.options.flatMap(({ id, slot }) => (slot && (!chosen || id === chosen) ? slot : []));
  });

export const slotLabel = ({ date, start, end }: B2Slot, format: ClockFormat): string =>
  t('ask.slot.label', { date: shortDate(date), time: timeRange(start, end, format) });

/** What the user says by picking an option. */
export const optionMessage = ({ slot, label }: B2ChoiceOption, format: ClockFormat): string =>
  slot ? slotLabel(slot, format) : label;
