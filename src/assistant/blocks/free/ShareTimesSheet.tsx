import { useEffect, useState } from 'react';
import { View } from 'react-native';
import { zonedClock } from '@/core';
import type { B2Slot } from '@/data/schemas';
import { t } from '@/i18n';
import { canCopy, copyText } from '@/platform/clipboard';
import { canShareText, shareText } from '@/platform/shareText';
import { usePreferences } from '@/preferences';
import { radii, spacing } from '@/theme';
import { Button, SectionLabel, Sheet, SoftPanel, Text } from '@/ui';
import { type ShareWindow, shareWindows } from '../../presentation/freeTime';
import type { CardOf } from '../../presentation/replyTypes';
import { shareMessage } from '../../presentation/shareMessage';
import { zoneName } from '../../presentation/zoneName';
import { TimeChoice } from './TimeChoice';

const COPIED_MS = 2000;

const share = async (message: string): Promise<void> => {
  try {
    await shareText(message);
  } catch {
    // The user changed their mind, or nobody could take it: the message is still there.
  }
};

interface ShareTimesSheetProps {
  days: readonly CardOf<'availability'>[];
  suggested?: B2Slot;
  language: string;
  onClose: () => void;
}

/** Makes a message of the chosen free times. */
export const ShareTimesSheet = ({ days, suggested, language, onClose }: ShareTimesSheetProps) => {
  const { zone: deviceZone, timeFormat, weekStart } = usePreferences();
  const windows = shareWindows(days, suggested);
  const [left, setLeft] = useState<ReadonlySet<number>>(new Set());
  const [copied, setCopied] = useState(false);
  const [now] = useState(Date.now);
  useEffect(() => {
    if (!copied) return;
    const timer = setTimeout(() => setCopied(false), COPIED_MS);
    return () => clearTimeout(timer);
  }, [copied]);

  const toggle = (place: number): void => {
    const next = new Set(left);
    if (!next.delete(place)) next.add(place);
    setLeft(next);
  };
  const chosen: ShareWindow[] = windows.filter((_, place) => !left.has(place));
  const isEmpty = chosen.length === 0;
  const zone = days[0]?.timeZone ?? deviceZone;
  const message = shareMessage(chosen, {
    language,
    zoneName: zoneName(zone, language),
    today: zonedClock(now, zone).date,
    weekStart,
    format: timeFormat,
  });
  const copy = async (): Promise<void> => {
    if (await copyText(message)) setCopied(true);
  };

  return (
    <Sheet
      visible
      title={t('ask.share.sheetTitle')}
      onClose={onClose}
      footer={
        <View style={{ gap: spacing.sm }}>
          {canShareText() && (
            <Button disabled={isEmpty} onPress={() => void share(message)}>
              {t('ask.share.share')}
            </Button>
          )}
          {canCopy() && (
            <Button secondary={canShareText()} disabled={isEmpty} onPress={() => void copy()}>
              {copied ? t('ask.share.copied') : t('common.copy')}
            </Button>
          )}
        </View>
      }
    >
      <View style={{ gap: spacing.md }}>
        <TimeChoice windows={windows} left={left} onToggle={toggle} />
        <View style={{ gap: spacing.xs }}>
          <SectionLabel>{t('ask.share.messageLabel')}</SectionLabel>
          <SoftPanel
            accessible
            aria-label={isEmpty ? t('ask.share.noneA11y') : message}
            style={{ borderRadius: radii.control }}
          >
            <Text variant="body" tone={isEmpty ? 'muted' : undefined}>
              {isEmpty ? t('ask.share.none') : message}
            </Text>
          </SoftPanel>
          <Text variant="bodySmall" tone="muted">
            {t('ask.share.privacy')}
          </Text>
        </View>
      </View>
    </Sheet>
  );
};
