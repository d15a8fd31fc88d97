export const updates = {
  isEnabled: false,
  createdAt: null as Date | null,
  isNewerAvailable: async (): Promise<boolean> => false,
  download: async (): Promise<void> => undefined,
  restart: async (): Promise<void> => globalThis.location?.reload(),
};
