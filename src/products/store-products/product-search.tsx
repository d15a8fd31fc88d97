import { StyleSheet, View } from 'react-native';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { useBoolean } from '@/core/use-boolean';
import { IconButton } from '@/design/buttons/icon-button';
import { SearchField } from '@/forms/search-input';
import { useVariantLookup } from '@/pos/use-variant-lookup';
import { ScannerDialog } from '../scanner/scanner-dialog';

interface ProductSearchProps {
  storeId: number;
  search: string;
  onSearch: (text: string) => void;
}

/** Finds a product by its title, or a variant by the barcode on it. */
export function ProductSearch({ storeId, search, onSearch }: ProductSearchProps) {
  const scanner = useBoolean();

  const lookup = useVariantLookup({
    storeId,
    read: (variant) => variant,
    onFound: ({ id }) => {
      scanner.onFalse();
      goTo(workspaceRoutes.variant(id, storeId));
    },
  });

  return (
    <View style={styles.line}>
      <View style={styles.fill}>
        <SearchField placeholder="Search product" text={search} onChange={onSearch} />
      </View>
      <IconButton icon="barcode-scan" size={24} accessibilityLabel="Scan a barcode" onPress={scanner.onTrue} />
      <ScannerDialog dialog={scanner} {...lookup} />
    </View>
  );
}

const styles = StyleSheet.create({
  line: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  fill: { flex: 1 },
});
