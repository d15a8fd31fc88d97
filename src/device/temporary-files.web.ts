// A browser deletes the files of a page when the page closes.
export const deleteTemporary = (_uri: string): void => undefined;
export const deleteAfterNext = (_uri: string): void => undefined;
export const deleteLeftOver = async (): Promise<void> => undefined;
