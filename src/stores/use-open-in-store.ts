import type { Href } from 'expo-router';
import { goTo } from '@/core/routes/go-to';
import { useWorkInStore } from './use-work-in-store';

/** Opens a page that always uses the current store. If that is not `storeId`, it asks to switch first. */
export function useOpenInStore(storeId: number) {
  const askToSwitch = useWorkInStore(storeId);
  return async (page: Href): Promise<void> => {
    if (await askToSwitch()) goTo(page);
  };
}
