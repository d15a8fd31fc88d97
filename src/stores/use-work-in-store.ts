import { useStoreSwitch } from '@/core/session/user-queries';
import { useWriteReport } from '@/core/use-reported-write';
import { useStore } from './use-store';

/**
 * For pages and calls that always use the current store: asks to switch if the page shows a different store.
 * The result is false if the user cancels or the switch fails. A page that lists stores gives the `name`, since a
 * colleague may have created the store after the user's record was loaded.
 */
export function useWorkInStore(storeId: number, name?: string) {
  const { storeId: currentStoreId, stores } = useStore();
  const { mutateAsync: switchStore } = useStoreSwitch();
  const report = useWriteReport();
  return async (): Promise<boolean> => {
    const storeName = name ?? stores.find(({ id }) => id === storeId)?.name;
    if (storeId === currentStoreId || storeName === undefined) return true;
    return report(() => switchStore({ store_id: storeId }), {
      ask: {
        title: 'Switch Store',
        message: `You're about to switch to this store ${storeName}. Are you sure to switch?`,
        confirmLabel: 'Switch',
      },
      failed: { title: 'Store switch failed', message: 'Unable to switch store.' },
    });
  };
}
