/** A browser has no such page to open. */
export const openAppSettings = async (): Promise<void> => {
  throw new Error('The browser has no settings of the app.');
};
