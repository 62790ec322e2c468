import { getItem, setItem } from 'expo-secure-store';

/** The phone's encrypted store of small texts. */
export const secureStore = { getItem, setItem };
