export type ExitSurface = 'overlay' | 'card' | 'inline';

export type ExitStep = 'stay' | 'wait-for-children' | 'hide-then-wait-native' | 'finish';

/** What a sheet does once its way out has ended. */
export function exitStep(sheet: {
  open: boolean;
  childrenOnScreen: number;
  platform: string;
  surface: ExitSurface;
}): ExitStep {
  if (sheet.open) return 'stay';
  if (sheet.childrenOnScreen > 0) return 'wait-for-children';
  return sheet.platform === 'ios' && sheet.surface === 'overlay' ? 'hide-then-wait-native' : 'finish';
}
