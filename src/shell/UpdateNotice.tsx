import { useCallback, useEffect, useRef, useState } from 'react';
import type { AppRelease } from '@/data/schemas';
import { t } from '@/i18n';
import { appVersionCode } from '@/platform/appInfo';
import { onForeground } from '@/platform/foreground';
import { getItem, setItem } from '@/platform/keyValue';
import { openLink } from '@/platform/openLink';
import { apiBaseUrl } from '@/session';
import { whenIdle } from '@/state';
import { ConfirmationSheet, ConfirmationText, useAnySheetVisible } from '@/ui';
import {
  CHECK_INTERVAL_MS,
  fetchLatestRelease,
  parseSnooze,
  releaseToOffer,
  type UpdateSnooze,
} from './latestRelease';

const SNOOZE_KEY = 'zolvi.update.snooze.v1';

export const localVersionCode = appVersionCode;

/** The release to offer now, or null. */
async function findRelease(installedCode: number): Promise<AppRelease | null> {
  const release = await fetchLatestRelease(apiBaseUrl);
  const snooze = parseSnooze(await getItem(SNOOZE_KEY).catch(() => null)); // unreadable counts as none
  return releaseToOffer(installedCode, release, snooze, Date.now());
}

/** Offers a newer version of the app, once no other sheet is in the way. */
export const UpdateNotice = () => {
  const [release, setRelease] = useState<AppRelease | null>(null);
  const [pending, setPending] = useState(false);
  const [visible, setVisible] = useState(false);
  const anySheetVisible = useAnySheetVisible();
  const lastCheck = useRef(0);
  const checking = useRef(false);

  const check = useCallback(async () => {
    const installed = localVersionCode();
    if (!installed || checking.current) return;
    checking.current = true;
    lastCheck.current = Date.now();
    const found = await findRelease(installed);
    checking.current = false;
    if (!found) return;
    setRelease(found);
    setPending(true);
  }, []);

  useEffect(() => {
    const stopWaiting = whenIdle(() => void check());
    const stopListening = onForeground(() => {
      if (Date.now() - lastCheck.current >= CHECK_INTERVAL_MS) void check();
    });
    return () => {
      stopWaiting();
      stopListening();
    };
  }, [check]);

  useEffect(() => {
    if (!pending || anySheetVisible) return;
    setPending(false);
    setVisible(true);
  }, [pending, anySheetVisible]);

  const dismiss = () => {
    if (release) {
      const snooze: UpdateSnooze = { versionCode: release.versionCode, at: Date.now() };
      // Unwritten, it only means that the release is offered again.
      setItem(SNOOZE_KEY, JSON.stringify(snooze)).catch(() => undefined);
    }
    setPending(false);
    setVisible(false);
  };

  const download = () => {
    // An address that can't be opened leaves the offer on screen.
    if (release) openLink(release.url).then(dismiss, () => undefined);
  };

  return (
    <ConfirmationSheet
      visible={visible}
      title={t('appUpdate.title')}
      destructive={false}
      confirmLabel={t('appUpdate.download')}
      cancelLabel={t('appUpdate.later')}
      onConfirm={download}
      onCancel={dismiss}
    >
      <ConfirmationText>{t('appUpdate.released', { version: release?.version ?? '' })}</ConfirmationText>
      {release?.notes && <ConfirmationText tone="ink">{release.notes}</ConfirmationText>}
      <ConfirmationText>{t('appUpdate.keepData')}</ConfirmationText>
    </ConfirmationSheet>
  );
};
