import { getAccessibleStores } from '../permissions/roles';
import { useLocalAuth } from '../session/auth-context';

/** Names a store for a user who works in several: "in Kano". */
export function usePlace() {
  const stores = getAccessibleStores(useLocalAuth().user);
  return (storeId: number) => (stores.length > 1 ? `in ${stores.find(({ id }) => id === storeId)?.name}` : undefined);
}
