/** The origin that the app names itself by. */
const APP_ORIGIN = 'zolvi://';

/** By their names in lower case. */
export type Headers = Readonly<Record<string, string | string[] | undefined>>;

export const headerOf = (headers: Headers, name: string): string | undefined => {
  const value = headers[name];
  return Array.isArray(value) ? value[0] : value;
};

/** What a request says of its sender. */
export interface Credentials {
  cookies: string | undefined;
  /** Whether the app itself sent it, and no other page in the browser. */
  fromApp: boolean;
  /** The browser build can neither set nor read cookie headers and uses names of its own. */
  fromBrowserBuild: boolean;
}

export function credentialsOf(headers: Headers): Credentials {
  // Browsers set this header themselves: no page of another origin can claim to be the build served here.
  const fromBrowserBuild = headerOf(headers, 'sec-fetch-site') === 'same-origin';
  const prefix = fromBrowserBuild ? 'x-wrenfold-' : '';
  return {
    cookies: headerOf(headers, `${prefix}cookie`),
    fromApp: headerOf(headers, `${prefix}origin`) === APP_ORIGIN,
    fromBrowserBuild,
  };
}
