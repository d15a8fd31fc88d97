import { isLoaded, loadAsync } from 'expo-font';

/** The font of an icon set, by its family. */
export type IconFont = Record<string, string | number>;

/** Loads a set's font, and tells those who wait for it: until then its signs would be drawn as empty boxes. */
export function openIconFont(font: IconFont) {
  const listeners = new Set<() => void>();
  let isReady = Object.keys(font).every(isLoaded);
  if (!isReady) {
    loadAsync(font)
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
