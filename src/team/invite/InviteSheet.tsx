import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Share, View } from 'react-native';
import { t } from '@/i18n';
import { canCopy, copyText } from '@/platform/clipboard';
import { spacing } from '@/theme';
import { Button, ErrorLine, errorText, Sheet, Text } from '@/ui';
import { createInvite } from '../teamClient';
import { InviteCode } from './InviteCode';

interface InviteSheetProps {
  onClose: () => void;
}

/** Makes a code with which others can join the user's team, and hands it out. */
export const InviteSheet = ({ onClose }: InviteSheetProps) => {
  const [code, setCode] = useState('');
  const [error, setError] = useState('');
  const [copied, setCopied] = useState(false);
  const latest = useRef(0);

  const load = async (): Promise<void> => {
    const attempt = ++latest.current;
    setError('');
    try {
      const invite = await createInvite();
      if (attempt === latest.current) setCode(invite.code);
    } catch (failure) {
      if (attempt === latest.current) setError(errorText(failure));
    }
  };
  const open = useEffectEvent(load);
  useEffect(() => {
    void open();
    return () => {
      latest.current++;
    };
  }, []);

  const share = (): void => {
    // Nothing is lost when the system has nowhere to share to.
    Share.share({ message: t('me.invite.message', { code }) }).catch(() => undefined);
  };
  return (
    <Sheet
      visible
      title={t('me.team.invite')}
      onClose={onClose}
      footer={
        <View style={{ gap: spacing.sm }}>
          {canCopy() && (
            <Button disabled={code === ''} onPress={async () => setCopied(await copyText(code))}>
              {t(copied ? 'me.invite.copied' : 'me.invite.copy')}
            </Button>
          )}
          <Button secondary disabled={code === ''} onPress={share}>
            {t('me.invite.share')}
          </Button>
        </View>
      }
    >
      <View style={{ gap: spacing.md }}>
        <Text variant="body" tone="muted">
          {t('me.invite.body')}
        </Text>
        {error === '' ? (
          <InviteCode code={code} />
        ) : (
          <>
            <ErrorLine text={error} />
            <Button secondary onPress={load}>
              {t('common.retry')}
            </Button>
          </>
        )}
      </View>
    </Sheet>
  );
};
