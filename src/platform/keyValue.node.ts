const items = new Map<string, string>();

/** The device's store of small texts as tests see it: empty at the start of each run. */
export const getItem = async (key: string): Promise<string | null> => items.get(key) ?? null;

export const setItem = async (key: string, value: string): Promise<void> => {
  items.set(key, value);
};

export const removeItem = async (key: string): Promise<void> => {
  items.delete(key);
};

export const removeItems = async (keys: readonly string[]): Promise<void> => {
  for (const key of keys) items.delete(key);
};

export const allKeys = async (): Promise<readonly string[]> => [...items.keys()];
