import { checkForUpdateAsync, createdAt, fetchUpdateAsync, isEnabled, reloadAsync } from 'expo-updates';

/** Updates over the air, if the build supports them. */
export const updates = {
  isEnabled,
  createdAt,
  isNewerAvailable: async (): Promise<boolean> => (await checkForUpdateAsync()).isAvailable,
  download: async (): Promise<void> => {
    await fetchUpdateAsync();
  },
  restart: (): Promise<void> => reloadAsync(),
};
