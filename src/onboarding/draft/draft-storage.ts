import { keyValueStore } from '@/device/key-value-store';
import { migrateDraft, type OnboardingDraft } from './onboarding-draft';

const GUEST_KEY = 'onboarding:flow:guest';

export const getOnboardingStorageKey = (userId?: number | string | null) =>
  userId === undefined || userId === null || userId === '' ? GUEST_KEY : `onboarding:flow:user:${userId}`;

let last: Promise<unknown> = Promise.resolve();
/** Runs storage operations one after the other, so that a read can't overtake an earlier write. */
function inOrder<T>(operation: () => Promise<T>): Promise<T> {
  const result = last.then(operation);
  last = result.catch(() => undefined);
  return result;
}

/** The stored draft, or null if there is none or it can't be read. */
export const loadDraft = (key: string): Promise<OnboardingDraft | null> =>
  inOrder(async () => {
    try {
      const text = await keyValueStore.get(key);
      return text ? migrateDraft(JSON.parse(text), key) : null;
    } catch (error) {
      console.warn('[onboarding] Ignoring corrupt persisted draft', { key, error });
      return null;
    }
  });

/** Ignores failures: the draft is still in memory, and only a restart would lose the latest answers. */
export const saveDraft = (key: string, draft: OnboardingDraft): Promise<void> =>
  inOrder(() => keyValueStore.set(key, JSON.stringify(draft))).catch(() => undefined);

export const clearDraft = (key: string): Promise<void> =>
  inOrder(() => keyValueStore.remove(key)).catch(() => undefined);
