import { Linking } from 'react-native';

/** Opens an address with the system: a web page, another app or one of its places. */
export const openLink = async (url: string): Promise<void> => {
  await Linking.openURL(url);
};
