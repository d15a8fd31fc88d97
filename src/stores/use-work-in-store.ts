import { useWriteReport } from '@/core/use-reported-write';
import { useStore } from './use-store';

/**
 * For pages and calls that always use the current store: asks to switch if the page shows a different store.
 * The result is false if the user cancels or the switch fails.
 */
export function useWorkInStore(storeId: number) {
  const { storeId: workplace, stores, switchStore } = useStore();
  const report = useWriteReport();
  return async (): Promise<boolean> => {
    const store = stores.find(({ id }) => id === storeId);
    if (storeId === workplace || !store) return true;
    return report(() => switchStore(storeId), {
      ask: {
        title: 'Switch Store',
        message: `You're about to switch to this store ${store.name}. Are you sure to switch?`,
        confirmLabel: 'Switch',
      },
      failed: { title: 'Store switch failed', message: 'Unable to switch store.' },
    });
  };
}
