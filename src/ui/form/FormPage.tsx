import { type ReactNode, useMemo, useRef } from 'react';
import { ScrollView, View } from 'react-native';
import { pageGutter, spacing } from '@/theme';
import { Page, PageHeader, type PageHeaderProps } from '../page';
import { ScrollingContext } from '../page/BroughtIntoView';
import { AboveKeyboard } from '../sheet/AboveKeyboard';
import { Text } from '../text';
import { AboveSystemBar } from './AboveSystemBar';
import { BottomBar } from './BottomBar';
import { DiscardGuard } from './DiscardGuard';
import { ErrorLine } from './ErrorLine';

export interface FormPageProps extends Pick<PageHeaderProps, 'kicker' | 'title' | 'onBack' | 'action'> {
  /** A picture above the header; both scroll with the content then. */
  hero?: ReactNode;
  /** The introduction. */
  body?: string;
  error?: string;
  children?: ReactNode;
  footer?: ReactNode;
  stickyFooter?: boolean;
  /** Whether there is unsaved input; a page that has none to lose leaves it out. */
  dirty?: boolean;
  discardNew?: string;
}

/** The page that all forms share. */
export const FormPage = ({
  hero,
  body,
  error = '',
  children,
  footer,
  stickyFooter = false,
  dirty,
  discardNew,
  ...header
}: FormPageProps) => {
  const scroller = useRef<ScrollView>(null);
  const content = useRef<View>(null);
  const around = useMemo(() => ({ scroller, content }), []);
  const errorLine = error ? <ErrorLine text={error} /> : null;
  const buttons = footer ? <View style={{ gap: spacing.sm }}>{footer}</View> : null;
  return (
    <AboveKeyboard>
      <AboveSystemBar>
        <Page>
          {!hero && <PageHeader {...header} />}
          <ScrollView
            ref={scroller}
            style={{ flex: 1 }}
            contentContainerStyle={{
              flexGrow: 1,
              paddingHorizontal: pageGutter,
              paddingTop: hero ? 0 : spacing.xs,
              paddingBottom: spacing.xl,
            }}
            keyboardShouldPersistTaps="handled"
          >
            {hero && (
              <View style={{ marginHorizontal: -pageGutter }}>
                {hero}
                <PageHeader {...header} />
              </View>
            )}
            {body ? (
              <Text variant="body" tone="muted" style={{ marginBottom: spacing.lg }}>
                {body}
              </Text>
            ) : null}
            <View ref={content} collapsable={false} style={{ gap: spacing.sm }}>
              <ScrollingContext value={around}>{children}</ScrollingContext>
            </View>
            {!stickyFooter && (
              <>
                {errorLine && <View style={{ marginTop: spacing.sm }}>{errorLine}</View>}
                <View style={{ flexGrow: 1, minHeight: spacing.xxl }} />
                {buttons}
              </>
            )}
          </ScrollView>
          {stickyFooter && (errorLine || buttons) && (
            <BottomBar>
              {errorLine}
              {buttons}
            </BottomBar>
          )}
          {dirty !== undefined && <DiscardGuard dirty={dirty} discardNew={discardNew} />}
        </Page>
      </AboveSystemBar>
    </AboveKeyboard>
  );
};
