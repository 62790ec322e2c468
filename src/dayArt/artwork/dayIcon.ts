import { dayIcons } from '@/core';
import { t } from '@/i18n';

export type DayIconName = (typeof dayIcons)[number];

/** The icon that a stored name means. */
export const dayIcon = (name: string | null | undefined): DayIconName | undefined =>
  dayIcons.find((icon) => icon === name);

/** "map-pin" is "mapPin" among the texts. */
const camelName = (name: string): string =>
  name.replace(/-(\w)/g, (_, letter: string) => letter.toUpperCase());

/** What an icon shows. */
export const iconLabel = (icon: string): string => t('days.editor.iconName', { icon: camelName(icon) });
