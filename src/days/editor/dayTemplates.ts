import type { MatterDay } from '@/core';
import type { DayIconName } from '@/dayArt';
import type { TextKey } from '@/i18n';

interface DayTemplate {
  labelKey: TextKey;
  fields: Pick<MatterDay, 'repeat' | 'count' | 'background'> & { icon: DayIconName };
}

/** What a new day often is, in the order in which it is offered. */
export const DAY_TEMPLATES: readonly DayTemplate[] = [
  {
    labelKey: 'days.editor.template.birthday',
    fields: { icon: 'gift', repeat: 'yearly', count: 'to', background: 'rose' },
  },
  {
    labelKey: 'days.editor.template.anniversary',
    fields: { icon: 'heart', repeat: 'yearly', count: 'to', background: 'lavender' },
  },
  {
    labelKey: 'days.editor.template.trip',
    fields: { icon: 'map-pin', repeat: 'none', count: 'to', background: 'sky' },
  },
  {
    labelKey: 'days.editor.template.deadline',
    fields: { icon: 'flag', repeat: 'none', count: 'to', background: 'apricot' },
  },
  {
    labelKey: 'days.editor.template.streak',
    fields: { icon: 'zap', repeat: 'none', count: 'since', background: 'sage' },
  },
];
