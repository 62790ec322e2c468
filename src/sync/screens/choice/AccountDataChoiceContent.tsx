import { type ReactNode, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { type TextKey, t } from '@/i18n';
import { useAccount } from '@/session';
import { useStore } from '@/state';
import { spacing } from '@/theme';
import { Button, ErrorLine, FieldLabel, SelectionCard, SoftPanel, Text } from '@/ui';
import { refreshSyncConnection } from '../../provider/syncEngine';
import { useCloudSync } from '../../provider/useCloudSync';
import { accountChoiceLocked } from './accountChoice';
import { ChoiceFooter } from './ChoiceFooter';
import { type ChoiceMode, createChoiceFlow } from './choiceFlow';
import { offersConnection } from './choiceForm';

interface AccountDataChoiceProps {
  /** The choice is settled and the account's schedule on the device. */
  onComplete: () => void;
  onLater?: () => void;
  /** Tells whether the host may be left. */
  onBusyChange?: (busy: boolean) => void;
  /** Gives the host the buttons for its foot. */
  onFooterChange?: (footer: ReactNode) => void;
}

const CountTile = ({ label, count }: { label: string; count: string }) => {
  return (
    <SoftPanel style={{ flex: 1, gap: spacing.xxs }}>
      <Text variant="bodySmall" tone="muted">
        {label}
      </Text>
      <Text variant="heading">{count}</Text>
    </SoftPanel>
  );
};

const modes: ChoiceMode[] = ['merge', 'replace'];

const countText = (count: number | null, unknownKey: TextKey): string =>
  count === null ? t(unknownKey) : t('sync.choice.count', { count });

/** Asks how the device's data and the account's come together. */
export const AccountDataChoiceContent = (props: AccountDataChoiceProps) => {
  const { account, controller } = useAccount();
  const view = useCloudSync();
  const { engine, status, lastSuccess, choice, online, error, choiceError, setChoicePresented } = view;
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });
  const [flow] = useState(() =>
    createChoiceFlow({
      engine,
      account: controller,
      refreshConnection: refreshSyncConnection,
      later: () => latest.current.onLater?.(),
    }),
  );
  const { mode, busy, connecting } = useStore(flow);
  const locked = accountChoiceLocked(busy, status);
  const checking = connecting || view.checkingChoice;

  useEffect(() => flow.start(), [flow]);
  useEffect(() => {
    setChoicePresented(true);
    return () => setChoicePresented(false);
  }, [setChoicePresented]);

  const tellBusy = useEffectEvent((isBusy: boolean) => props.onBusyChange?.(isBusy));
  useEffect(() => tellBusy(locked), [locked]);
  const giveFooter = useEffectEvent((footer: ReactNode) => props.onFooterChange?.(footer));
  useLayoutEffect(() => giveFooter(<ChoiceFooter flow={flow} />), [flow]);

  const isComplete = lastSuccess !== null && !choice;
  const complete = useEffectEvent(() => props.onComplete());
  useEffect(() => {
    if (isComplete) complete();
  }, [isComplete]);

  const user = account?.user;
  return (
    <View style={{ gap: spacing.md }}>
      <View>
        <FieldLabel>{t('sync.choice.syncWith')}</FieldLabel>
        <Text variant="heading" userContent>
          {user?.phoneNumber ?? user?.email}
        </Text>
      </View>
      <Text variant="body">{t(choice ? 'sync.choice.intro' : 'sync.choice.saved')}</Text>
      {choice && (
        <>
          <View style={{ flexDirection: 'row', gap: spacing.sm }}>
            <CountTile
              label={t('sync.choice.onDevice')}
              count={countText(choice.localCount, 'sync.choice.countUnknown')}
            />
            <CountTile
              label={t('sync.choice.inAccount')}
              count={countText(choice.cloudCount, 'sync.choice.notLoaded')}
            />
          </View>
          <View role="radiogroup" style={{ gap: spacing.md }}>
            {modes.map((option) => (
              <SelectionCard
                key={option}
                label={t(`sync.choice.${option}.title`)}
                heading={<Text variant="itemTitle">{t(`sync.choice.${option}.title`)}</Text>}
                selected={mode === option}
                disabled={locked}
                onPress={() => flow.select(option)}
              >
                <Text variant="bodySmall" tone="muted">
                  {t(`sync.choice.${option}.body`)}
                </Text>
                {option === 'replace' && choice.cloudCount === 0 && (
                  <Text variant="bodySmall" tone="danger">
                    {t('sync.choice.replace.emptyWarning')}
                  </Text>
                )}
              </SelectionCard>
            ))}
          </View>
        </>
      )}
      <Text variant="caption" tone="muted">
        {t('sync.choice.footnote')}
      </Text>
      {(checking || !online) && (
        <Text variant="bodySmall" tone="muted" aria-live="polite">
          {t(checking ? 'sync.choice.checking' : 'sync.choice.offline')}
        </Text>
      )}
      {!checking && online && error !== '' && (
        <View>
          <ErrorLine
            text={t(choiceError === 'load' ? 'sync.choice.loadFailed' : 'sync.choice.applyFailed')}
          />
          <Text variant="bodySmall" tone="muted">
            {error}
          </Text>
        </View>
      )}
      {offersConnection({ view, checking }) && (
        <Button secondary onPress={flow.connect}>
          {t('sync.choice.retryConnection')}
        </Button>
      )}
    </View>
  );
};
