import { AppState } from 'react-native';

export type AppActivity = 'active' | 'inactive' | 'background';

const read = (state: string | null): AppActivity => (state === 'background' || state === 'inactive' ? state : 'active');

// Read once: React Native looks it up at each use, which fails in a timer that outlives its test.
const appState = AppState;

export const currentActivity = (): AppActivity => read(appState.currentState);

/** Reports when the app leaves the foreground and when it returns. */
export function onActivityChange(listener: (activity: AppActivity) => void): () => void {
  const subscription = appState.addEventListener('change', (state) => listener(read(state)));
  return () => subscription.remove();
}

const OPENING_MS = 1000;

/**
 * Resolves when the user is back from a system screen, or at once if none has opened. Some system calls answer before
 * their screen opens.
 */
export function backFromWindow(): Promise<void> {
  return new Promise((resolve) => {
    const end = () => {
      if (currentActivity() !== 'active') return;
      clearTimeout(timer);
      stop();
      resolve();
    };
    const timer = setTimeout(end, OPENING_MS);
    const stop = onActivityChange(end);
  });
}
