import Constants from 'expo-constants';

// From the configuration: the phone's own values are missing in the browser.

/** The app's version name, such as "1.4.2". */
export const appVersion = (): string | undefined => Constants.expoConfig?.version;

/** The number that rises with every release for Android. */
export const appVersionCode = (): number | undefined => {
  const code: unknown = Constants.expoConfig?.extra?.versionCode;
  return typeof code === 'number' ? code : undefined;
};
