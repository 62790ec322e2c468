/** Browsers have no encrypted store; the page's own serves in its place. */
export const secureStore = {
  getItem: (key: string): string | null => window.localStorage.getItem(`secure:${key}`),
  setItem: (key: string, value: string): void => window.localStorage.setItem(`secure:${key}`, value),
};
