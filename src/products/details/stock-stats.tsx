import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalize } from '@/core/formats/text';
import { Amount } from '@/design/texts/amount';
import { useTheme } from '@/design/theme/use-theme';
import type { InventoryRow, VariantDetails } from '@/records/variant';

const getQuantityStats = (stock: InventoryRow) => ({
  total: stock.quantity,
  sellable: stock.available_qty,
  reserved: stock.reserved_qty,
  lost: stock.lost_qty,
  damaged: stock.damaged_qty,
  backordered: stock.backordered_qty,
});

export function statusColor({ is_out_of_stock, is_low_stock }: VariantDetails) {
  if (is_out_of_stock) return 'error';
  return is_low_stock ? 'warning' : 'success';
}

export function renderStockStats(variant: VariantDetails) {
  const colors = {
    total: 'primary',
    sellable: statusColor(variant),
    reserved: 'onSurfaceVariant',
    lost: 'error',
    damaged: 'error',
    backordered: 'warning',
  } as const;
  const stats = getQuantityStats(variant.inventory_stock);
  const rows = [
    ['total', 'sellable', 'reserved'],
    ['lost', 'damaged', 'backordered'],
  ] as const;
  return (
    <View style={styles.rows}>
      {rows.map((names) => (
        <View key={names[0]} style={styles.row}>
          {names.map((name) => (
            <Tile
              key={name}
              label={name === 'total' ? 'In Stock' : capitalize(name)}
              units={stats[name]}
              color={colors[name]}
            />
          ))}
        </View>
      ))}
    </View>
  );
}

type TileProps = {
  label: string;
  units: number;
  color: 'primary' | 'onSurfaceVariant' | 'error' | 'warning' | 'success';
};

function Tile({ label, units, color }: TileProps) {
  const { colors, kelvaro } = useTheme();
  const figure = `${units} pcs`;
  return (
    <View style={[styles.tile, { backgroundColor: `${colors[color]}20`, borderRadius: kelvaro.radius.card }]}>
      <Text
        variant="labelMedium"
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.name, { color: colors[color] }]}
      >
        {label}
      </Text>
      <Amount variant="titleMedium">{figure}</Amount>
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { gap: 6 },
  row: { flexDirection: 'row', gap: 6 },
  tile: { flex: 1, minWidth: 0, paddingVertical: 12, paddingHorizontal: 8, gap: 4 },
  // Keeps "Backordered" from being cut at large text sizes.
  name: { letterSpacing: 0 },
});
