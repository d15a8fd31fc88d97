import { Text } from 'react-native-paper';
import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';

/** Names the store for users with several stores. */
export function StoreNamed({ storeId }: { storeId: number }) {
  const stores = getAccessibleStores(useLocalAuth().user);
  const store = stores.find(({ id }) => id === storeId);
  return store && stores.length > 1 ? <Text variant="bodyMedium">{`Store: ${store.name}`}</Text> : null;
}
