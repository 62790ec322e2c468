import type { View } from 'react-native';
import { type ShareFormat, shareFormats } from '@/dayArt';
import { t } from '@/i18n';
import {
  allowsSaving,
  canShare,
  capturePicture,
  type ExportOutcome,
  savePicture,
  sharePicture,
} from '@/platform/pictureExport';

export type ExportAction = 'save' | 'share';

/** The user does not let the app add to the phone's photos. */
export class PhotoAccessError extends Error {
  override name = 'PhotoAccessError';

  constructor() {
    super(t('days.export.photoAccess'));
  }
}

/** What the user is told of a picture that has gone its way. */
export function outcomeText(action: ExportAction, outcome: ExportOutcome): string {
  if (outcome === 'downloaded') {
    return action === 'save' ? t('days.export.downloaded') : t('days.export.downloadedInstead');
  }
  return outcome === 'saved' ? t('days.export.saved') : '';
}

/** Makes a PNG of the format's exact size from the view that shows it, and saves or shares it. */
export async function exportDay(
  view: View | null,
  format: ShareFormat,
  action: ExportAction,
): Promise<string> {
  if (!view) throw new Error(t('days.export.waitForPreview'));
  if (action === 'share' && !(await canShare())) throw new Error(t('days.export.sharingUnavailable'));
  if (action === 'save' && !(await allowsSaving())) throw new PhotoAccessError();
  const picture = await capturePicture(view, shareFormats[format]);
  const outcome = await (action === 'save'
    ? savePicture(picture)
    : sharePicture(picture, t('days.export.dialogTitle')));
  return outcomeText(action, outcome);
}
