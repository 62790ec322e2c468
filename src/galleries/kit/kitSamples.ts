/*
 * Supplies the kit's samples: four colour choices resolved for one appearance, and an example text
 * with its use for each text role. The swatches are worked out at each call, since the colours
 * differ between light and dark, while the texts are constant.
 */
import { categoryColorPresets, type TextRole } from '@/theme';

/**
 * Kept as literal types, so an id can index the theme's presets directly. The order here is the
 * order of the swatches.
 */
const SWATCHES = ['sage', 'apricot', 'lavender', 'sky'] as const;

/** Colours to choose from, in an appearance. */
export const swatches = (appearance: 'light' | 'dark') =>
  SWATCHES.map((id) => ({ id, label: id, ...categoryColorPresets[id][appearance] }));

/** What each text role of the kit is for. */
export const textRoles: Record<TextRole, { sample: string; use: string }> = {
  display: { sample: 'Schedule', use: 'Tab screen title' },
  title: { sample: 'Edit event', use: 'Page and sheet titles' },
  heading: { sample: 'Team lunch', use: 'Card heading, object name' },
  itemTitle: { sample: 'Call the printer', use: 'Row / list item title' },
  body: { sample: 'Your changes are saved on this device.', use: 'Paragraphs, confirmation copy' },
  bodySmall: { sample: 'Every Monday at 9:00', use: 'Detail lines, hints, checkbox labels' },
  label: { sample: 'Location', use: 'FieldLabel, control labels' },
  input: { sample: 'Room 4', use: 'Field and NavRow values' },
  sectionLabel: { sample: 'Reminders', use: 'SectionLabel above a group' },
  caption: { sample: '3 changes', use: 'Badges, metadata' },
  button: { sample: 'Save', use: 'Button' },
  buttonCompact: { sample: 'Today', use: 'Compact / equal-width actions' },
};
