/** Names the release that runs here: the names of a build's scripts tell their content. None while developing. */
export const buildName = (): string | undefined => {
  const scripts = [...document.querySelectorAll<HTMLScriptElement>('script[defer][src]')];
  const names = scripts.map(({ src }) => /-([0-9a-f]{32})\.js$/.exec(src)?.[1]);
  return names.length > 0 && !names.includes(undefined) ? names.join('-') : undefined;
};
