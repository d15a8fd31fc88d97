// A browser forgets what a page has made when the page is left.
export const deleteTemporary = (_uri: string): void => undefined;
export const deleteAfterNext = (_uri: string): void => undefined;
export const deleteLeftOver = async (): Promise<void> => undefined;
