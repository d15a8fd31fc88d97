import { confirm } from '@/core/alerts/confirm';
import { reportFailure } from '@/core/alerts/report-failure';
import { useCheckedChange } from '@/settings/use-checked-change';
import { useStore } from './use-store';

/**
 * For what the backend does in the store where the user works, whatever page it is asked from: offers to move there
 * first, and says whether the user now works in that store.
 */
export function useWorkInStore(storeId: number) {
  const { storeId: currentId, stores, switchStore } = useStore();
  const checked = useCheckedChange();
  return async (): Promise<boolean> => {
    if (storeId === currentId) return true;
    const name = stores.find(({ id }) => id === storeId)?.name ?? '';
    const isSure = await confirm({
      title: 'Switch Store',
      message: `You're about to switch to this store ${name}. Are you sure to switch?`,
      confirmLabel: 'Switch',
    });
    if (!isSure) return false;
    try {
      await checked(switchStore(storeId), ({ current_store }) => current_store?.id === storeId);
      return true;
    } catch (error) {
      reportFailure(error, 'Unable to switch store.', 'Store switch failed');
      return false;
    }
  };
}
