/** Many browsers on computers have nobody to hand a text to. */
export const canShareText = (): boolean => 'share' in navigator;

export const shareText = (text: string): Promise<void> => navigator.share({ text });
