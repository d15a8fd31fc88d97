import { AppState } from 'react-native';

export type AppActivity = 'active' | 'inactive' | 'background';

const read = (state: string | null): AppActivity => (state === 'background' || state === 'inactive' ? state : 'active');

export const currentActivity = (): AppActivity => read(AppState.currentState);

/** Reports when the app leaves the foreground and when it returns. */
export function onActivityChange(listener: (activity: AppActivity) => void): () => void {
  const subscription = AppState.addEventListener('change', (state) => listener(read(state)));
  return () => subscription.remove();
}
