import { router, Stack } from 'expo-router';
import { type ComponentType, type ReactNode, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { View } from 'react-native';
import { isRefusal } from '@/data/schemas';
import { t } from '@/i18n';
import { accountService, useAccount } from '@/session';
import { useStore } from '@/state';
import { AccountDataChoiceContent, accountChoiceLocked, useCloudSync } from '@/sync';
import { pageGutter, spacing } from '@/theme';
import { ErrorLine, IconButton, Sheet, Text } from '@/ui';
import { AccountEntryLink } from '../brand/AccountEntryLink';
import { WelcomeBrand } from '../brand/Brand';
import { createAccountFlow } from './accountFlow';
import {
  AccountStep,
  ChangeEmailStep,
  DeleteConfirmFooter,
  DeleteConfirmStep,
  DeleteStep,
  MethodsStep,
} from './accountSteps';
import { CodeStep, EmailFooter, EmailStep, type StepProps, WelcomeFooter } from './entrySteps';
import { FlowOverlays } from './FlowOverlays';
import {
  type FlowOpening,
  type FlowPage,
  type FlowStep,
  hasStepBack,
  stepDepth,
  stepTitleKey,
} from './flowSteps';

export interface AccountFlowProps {
  initial?: FlowOpening;
  onClose: () => void;
  /** Laid out as a page of the settings, with its steps as pages of their own. */
  asPage?: boolean;
  initialNotice?: string;
  /** Receives what to tell after a task for which the flow was opened. */
  onNotice?: (notice: string) => void;
}

const routes = { account: '/settings/account', methods: '/settings/sign-in-methods' } as const;

const openPage = (page: FlowPage, isBeneath: boolean): void => {
  if (isBeneath) router.dismissTo(routes[page]);
  else router.push(routes[page]);
};

const contents: Partial<Record<FlowStep, ComponentType<StepProps>>> = {
  welcome: WelcomeBrand,
  email: EmailStep,
  code: CodeStep,
  account: AccountStep,
  methods: MethodsStep,
  'change-email': ChangeEmailStep,
  delete: DeleteStep,
  'delete-confirm': DeleteConfirmStep,
};

const footers: Partial<Record<FlowStep, ComponentType<StepProps>>> = {
  welcome: WelcomeFooter,
  email: EmailFooter,
  'delete-confirm': DeleteConfirmFooter,
};

/** The account by e-mail: signing in and up, its sign-in methods, and its deletion. */
export const AccountFlow = (props: AccountFlowProps) => {
  const { initial = 'account', asPage = false, initialNotice = '' } = props;
  const { controller, ready, account, error: accountError } = useAccount();
  const { engine, status } = useCloudSync();
  const latest = useRef(props);
  useLayoutEffect(() => {
    latest.current = props;
  });

  const [flow] = useState(() =>
    createAccountFlow({
      controller,
      service: accountService,
      sync: engine,
      initial,
      asPage,
      initialNotice,
      close: () => latest.current.onClose(),
      tell: (notice) => latest.current.onNotice?.(notice),
      openPage,
    }),
  );
  const state = useStore(flow);
  const [choiceFooter, setChoiceFooter] = useState<ReactNode>(null);
  useEffect(() => flow.start(), [flow]);

  const accountGone = asPage && ready && !account;
  useEffect(() => {
    if (accountGone && router.canDismiss()) router.dismissAll();
  }, [accountGone]);

  const { step, purpose, challenge, busy, notice, failure } = state;
  const choosing = step === 'cloud-data';
  const locked = busy || (choosing && accountChoiceLocked(state.choiceBusy, status));
  const stepsBack = hasStepBack(step, initial, asPage);
  const signsIn = challenge?.purpose === 'signin' || challenge?.purpose === 'signup';
  const Content = contents[step];
  const Footer = footers[step];

  const header = (): ReactNode => {
    // An empty header, not the sheet's own.
    // biome-ignore lint/complexity/noUselessFragments: null would ask for the title
    if (step === 'welcome') return <></>;
    if (step !== 'email' && !(step === 'code' && signsIn)) return undefined;
    return (
      <View style={{ paddingHorizontal: pageGutter - spacing.sm, paddingTop: spacing.xxs }}>
        <IconButton name="arrow-left" label={t('account.goBack')} onPress={flow.back} disabled={locked} />
      </View>
    );
  };

  const footer = (): ReactNode => {
    if (choosing) return choiceFooter;
    return Footer && <View style={{ gap: spacing.sm }}>{<Footer flow={flow} state={state} />}</View>;
  };

  return (
    <>
      {asPage && <Stack.Screen options={{ gestureEnabled: !locked }} />}
      <Sheet
        visible
        card={!asPage}
        embedded={asPage && 'tab'}
        title={t(stepTitleKey(step, purpose))}
        resetScrollKey={step}
        header={header()}
        footer={footer()}
        backMode={asPage || stepsBack ? 'back' : 'close'}
        stepDepth={asPage ? 0 : stepDepth(step)}
        onStepBack={stepsBack ? flow.back : undefined}
        dismissDisabled={locked}
        onClose={flow.back}
        overlays={<FlowOverlays flow={flow} state={state} Flow={AccountFlow} />}
      >
        <View style={{ flexGrow: 1, gap: spacing.md }}>
          {Content && <Content flow={flow} state={state} />}
          {choosing && (
            <AccountDataChoiceContent
              onBusyChange={(choiceBusy) => flow.set({ choiceBusy })}
              onFooterChange={setChoiceFooter}
              onLater={flow.close}
              onComplete={() => {
                flow.set({ awaitingSync: false });
                flow.go('account');
              }}
            />
          )}
          {step === 'code' && challenge?.purpose === 'signin' && isRefusal(failure, 'ACCOUNT_NOT_FOUND') && (
            <AccountEntryLink
              intent="signin"
              disabled={busy}
              onPress={() => {
                flow.set({ purpose: 'signup' });
                flow.changeAddress();
              }}
            />
          )}
          {notice !== '' && (
            <Text variant="bodySmall" role="alert">
              {notice}
            </Text>
          )}
          <ErrorLine text={failure?.text} />
          <ErrorLine text={step === 'account' && accountError} />
        </View>
      </Sheet>
    </>
  );
};
