import { Share } from 'react-native';

/** Whether a text can be handed to another app. */
export const canShareText = (): boolean => true;

/** Lets the user pick who gets a text. */
export const shareText = async (message: string): Promise<void> => {
  await Share.share({ message });
};
