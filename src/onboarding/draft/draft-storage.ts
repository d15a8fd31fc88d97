import { keyValueStore } from '@/device/key-value-store';
import { migrateDraft, type OnboardingDraft } from './onboarding-draft';

const GUEST_KEY = 'onboarding:flow:guest';

export const getOnboardingStorageKey = (userId?: number | string | null) =>
  userId === undefined || userId === null || userId === '' ? GUEST_KEY : `onboarding:flow:user:${userId}`;

/** One operation at a time, in the order in which they were asked for: no read may overtake an older write. */
let last: Promise<unknown> = Promise.resolve();
function inOrder<T>(operation: () => Promise<T>): Promise<T> {
  const result = last.then(operation);
  last = result.catch(() => undefined);
  return result;
}

/** The draft that the device keeps, or nothing. */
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

/** A failure costs the next start some answers and nobody else anything. */
export const saveDraft = (key: string, draft: OnboardingDraft): Promise<void> =>
  inOrder(() => keyValueStore.set(key, JSON.stringify(draft))).catch(() => undefined);

export const clearDraft = (key: string): Promise<void> =>
  inOrder(() => keyValueStore.remove(key)).catch(() => undefined);
