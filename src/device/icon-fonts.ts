import { isLoaded, loadAsync } from 'expo-font';

/** Loads an icon font and tells its listeners when it is ready. Before that, its icons would show as empty boxes. */
export function openIconFont(family: string, file: number | string) {
  const listeners = new Set<() => void>();
  let isReady = isLoaded(family);
  if (!isReady) {
    loadAsync({ [family]: file })
      .then(() => {
        isReady = true;
        for (const listener of listeners) listener();
      })
      .catch((error) => console.error('[icons] A font could not be loaded:', error));
  }
  return {
    isReady: () => isReady,
    subscribe(listener: () => void) {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}
