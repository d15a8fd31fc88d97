import { Text } from 'react-native-paper';
import { getAccessibleStores } from '@/core/permissions/roles';
import { useLocalAuth } from '@/core/session/auth-context';

/**
 * Names the store for users with several stores. For example, a return counts in the stock of the store that made the sale,
 * also if the user works in another one.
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
