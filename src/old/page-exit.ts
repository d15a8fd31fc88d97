/** The phone's own way back goes through the app, which asks by itself. */
export const holdPage = (_leave: () => Promise<boolean>, _isInView: () => boolean) => () => undefined;
