import { router } from 'expo-router';
import { Component, type PropsWithChildren, type ReactNode } from 'react';
import { View } from 'react-native';
import { t } from '@/i18n';
import { pageGutter } from '@/theme';
import { Page, PageHeader } from '../page';
import { EmptyState } from './EmptyState';

/** Stands in for a page that fails, so that its fault doesn't take the rest of the app along. */
export class PageBoundary extends Component<PropsWithChildren, { failed: boolean }> {
  override state = { failed: false };

  static getDerivedStateFromError(): { failed: boolean } {
    return { failed: true };
  }

  override render(): ReactNode {
    if (!this.state.failed) return this.props.children;
    const retry = { label: t('common.retry'), onPress: () => this.setState({ failed: false }) };
    return (
      <Page>
        <PageHeader title="" onBack={router.canGoBack() ? router.back : undefined} />
        <View role="alert" style={{ paddingHorizontal: pageGutter }}>
          <EmptyState message={t('ui.pageFailed')} action={retry} />
        </View>
      </Page>
    );
  }
}
