/** Lets the browser forget a file that it made on its way. */
export const discardTemporaryFile = (uri: string): void => URL.revokeObjectURL(uri);
