import { openLink } from '@/platform/openLink';

/** The maker's web site, set when the app is built. */
const SITE: string = process.env.EXPO_PUBLIC_SITE_ORIGIN ?? 'https://zolvi.example';

/** Opens a page of the maker's site; false when the system can't. */
export const openWebPage = (page: string): Promise<boolean> =>
  openLink(`${SITE}/${page}/`).then(
    () => true,
    () => false,
  );
