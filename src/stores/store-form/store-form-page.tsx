import { useLocalSearchParams } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { WhenLoaded } from '@/pages/when-loaded';
import { useStoreRecord } from '../queries';
import { StoreForm } from './store-form';

export function StoreFormPage() {
  const storeId = routeId(useLocalSearchParams().storeId);
  const store = useStoreRecord(storeId);
  if (!storeId) return <StoreForm />;
  return (
    <WhenLoaded title="Edit Store" header={{ hideActions: true }} query={store}>
      {(record) => <StoreForm store={record} query={store} />}
    </WhenLoaded>
  );
}
