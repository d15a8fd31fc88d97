import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { Amount } from '@/design/texts/amount';
import { QuantityInput } from '@/forms/quantity-input';
import type { ChangeEntries, ReplacementLine } from './exchange-entries';

type ReplacementCardProps = { line: ReplacementLine; change: ChangeEntries };

export function ReplacementCard({ line, change }: ReplacementCardProps) {
  const { formatAmount } = useAppSettings();
  const { key, label, quantity, price, available } = line;
  const total = `Line total: ${formatAmount(roundMoney(price * quantity))}`;
  const setQuantity = (units: number) =>
    change(({ replacements }) => ({
      replacements: replacements.map((one) => (one.key === key ? { ...one, quantity: Math.max(1, units) } : one)),
    }));
  const remove = () => change(({ replacements }) => ({ replacements: replacements.filter((one) => one.key !== key) }));
  return (
    <AppSurface gap={12}>
      <Text variant="titleSmall">{label}</Text>
      <QuantityInput
        name="quantity"
        data={{ quantity }}
        min={1}
        max={available}
        onChange={(_, units) => setQuantity(units)}
      />
      <View style={styles.row}>
        <Amount variant="bodyMedium" style={styles.total}>
          {total}
        </Amount>
        <AppButton size="sm" onPress={remove}>
          Remove
        </AppButton>
      </View>
    </AppSurface>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  total: { flexShrink: 1 },
});
