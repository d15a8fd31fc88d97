import { useRouter } from 'expo-router';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import { IconButton } from '@/design/icon-button';
import { useBoolean } from '@/design/use-boolean';
import { TextField } from '@/forms/text-field';
import { useVariantLookup } from '@/pos/use-variant-lookup';
import { ScannerDialog } from '../scanner/scanner-dialog';

interface ProductSearchProps {
  storeId: number;
  search: string;
  /** Called a moment after the last key, so that a long list doesn't slow down typing. */
  onSearch: (text: string) => void;
}

/** Finds a product by its title, or a variant by the barcode on it. */
export function ProductSearch({ storeId, search, onSearch }: ProductSearchProps) {
  const router = useRouter();
  const [typed, setTyped] = useState(search);
  const rest = useRef<ReturnType<typeof setTimeout>>(undefined);
  const scanner = useBoolean();

  const type = (text: string) => {
    setTyped(text);
    clearTimeout(rest.current);
    rest.current = setTimeout(onSearch, 200, text);
  };

  const lookup = useVariantLookup({
    storeId,
    read: (variant) => variant,
    onFound: ({ id }) => {
      scanner.onFalse();
      router.navigate(workspaceRoutes.variant(id, storeId));
    },
  });

  return (
    <View style={styles.line}>
      <View style={styles.fill}>
        <TextField isSearchField value={typed} onChangeText={type} placeholder="Search product" />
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
