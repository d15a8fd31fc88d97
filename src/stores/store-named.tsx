import { Text } from 'react-native-paper';
import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';

/**
 * For whoever works in several stores: which of them this is about. What a customer brings back to another one than it was
 * bought in counts in the stock of the first.
 */
export function StoreNamed({ storeId }: { storeId: number }) {
  const { user } = useLocalAuth();
  const stores = getAccessibleStores(user);
  const store = stores.find(({ id }) => id === storeId);
  const workplace = user?.current_store;
  if (!store || stores.length < 2) return null;
  const isElsewhere = workplace && workplace.id !== storeId;
  return (
    <Text variant="bodyMedium">
      {`Store: ${store.name}${isElsewhere ? `, not ${workplace.name}, where you work` : ''}`}
    </Text>
  );
}
