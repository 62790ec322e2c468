import AsyncStorage from '@react-native-async-storage/async-storage';

/** The device's store of small texts by key. */
export const getItem = (key: string): Promise<string | null> => AsyncStorage.getItem(key);

export const setItem = (key: string, value: string): Promise<void> => AsyncStorage.setItem(key, value);

export const removeItem = (key: string): Promise<void> => AsyncStorage.removeItem(key);

export const removeItems = (keys: readonly string[]): Promise<void> => AsyncStorage.multiRemove([...keys]);

export const allKeys = async (): Promise<readonly string[]> => AsyncStorage.getAllKeys();
