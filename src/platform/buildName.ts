import { appVersion, appVersionCode } from './appInfo';

/** Names the release that runs here; none while developing, where the code changes under its name. */
export const buildName = (): string | undefined =>
  __DEV__ ? undefined : `${appVersion()}-${appVersionCode()}`;
