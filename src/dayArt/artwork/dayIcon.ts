import { dayIcons } from '@/core';

export type DayIconName = (typeof dayIcons)[number];

/** The icon that a stored name means. */
export const dayIcon = (name: string | null | undefined): DayIconName | undefined =>
  dayIcons.find((icon) => icon === name);
