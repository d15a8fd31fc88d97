import { useLocalSearchParams } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/workspace/site-context';
import { RecordEntryModal } from './record-entry-modal';

/** Reads the record from the page's address. */
export function SaleRecord() {
  const { saleId, storeId, entryId, entryType = '', entryTitle = '' } = useLocalSearchParams<Record<string, string>>();
  const currentStore = useSiteContext().storeId ?? 0;
  return (
    <RecordEntryModal
      saleId={routeId(saleId)}
      storeId={routeId(storeId) || currentStore}
      entryId={routeId(entryId)}
      entryType={entryType}
      entryTitle={entryTitle}
    />
  );
}
