import { router } from 'expo-router';
import { Page, PageHeader } from '@/ui';

const goBack = (): void => (router.canGoBack() ? router.back() : router.replace('/'));

interface EmptyPageProps {
  /** Of a page that is opened from another one, and leads back to it. */
  title?: string;
}

/** What a route shows until its screens are there. */
export const EmptyPage = ({ title }: EmptyPageProps) => (
  <Page>{title && <PageHeader title={title} onBack={goBack} />}</Page>
);
