import { type Href, useRouter } from 'expo-router';
import { useWorkInStore } from '@/old/use-work-in-store';

/** Opens a page that is about the store where the user works: for another one, they move there first. */
export function useOpenInStore(storeId: number) {
  const router = useRouter();
  const workHere = useWorkInStore(storeId);
  return async (page: Href): Promise<void> => {
    if (await workHere()) router.navigate(page);
  };
}
