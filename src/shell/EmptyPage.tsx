import { Page } from '@/ui';

/** What a tab shows until its screens are there. */
export const EmptyPage = () => <Page />;
