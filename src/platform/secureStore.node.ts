const texts = new Map<string, string>();

export const secureStore = {
  getItem: (key: string): string | null => texts.get(key) ?? null,
  setItem: (key: string, value: string): void => {
    texts.set(key, value);
  },
};
