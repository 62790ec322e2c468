import type { ImageSourcePropType } from 'react-native';
import type { dayDecorations, MatterDay } from '@/core';
import { t } from '@/i18n';
import confetti from '../../../assets/days-effects/confetti.png';
import darkConfetti from '../../../assets/days-effects/confetti-dark.png';
import paper from '../../../assets/days-effects/paper.png';
import darkPaper from '../../../assets/days-effects/paper-dark.png';
import softRays from '../../../assets/days-effects/soft-rays.png';
import darkSoftRays from '../../../assets/days-effects/soft-rays-dark.png';
import stardust from '../../../assets/days-effects/stardust.png';
import darkStardust from '../../../assets/days-effects/stardust-dark.png';

type DecorationName = (typeof dayDecorations)[number];

export const decorationLabels: Record<DecorationName, string> = {
  none: t('days.decoration.none'),
  confetti: t('days.decoration.confetti'),
  stardust: t('days.decoration.stardust'),
  paper: t('days.decoration.paper'),
  'soft-rays': t('days.decoration.softRays'),
};

const pictures: Record<
  Exclude<DecorationName, 'none'>,
  { light: ImageSourcePropType; dark: ImageSourcePropType }
> = {
  confetti: { light: confetti, dark: darkConfetti },
  stardust: { light: stardust, dark: darkStardust },
  paper: { light: paper, dark: darkPaper },
  'soft-rays': { light: softRays, dark: darkSoftRays },
};

const isPicture = (name: string | undefined): name is keyof typeof pictures =>
  name !== undefined && Object.hasOwn(pictures, name);

/** The picture over a day's background; photos and dark colours have their own. */
export function decorationSource({
  decoration,
  photoUri,
  appearance,
}: MatterDay): ImageSourcePropType | undefined {
  if (!isPicture(decoration)) return undefined;
  return pictures[decoration][photoUri || appearance === 'dark' ? 'dark' : 'light'];
}
