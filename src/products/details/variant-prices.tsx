import { StyleSheet, View } from 'react-native';
import { Divider, Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { roundMoney } from '@/core/formats/money';
import { useSiteContext } from '@/core/session/site-context';
import { AppButton } from '@/design/buttons/button';
import { AppSurface } from '@/design/cards/surface';
import { Amount } from '@/design/texts/amount';
import { ValueRow } from '@/design/texts/value-row';
import { useTheme } from '@/design/theme/use-theme';
import { useInventory } from '@/pos/use-inventory';
import type { VariantDetails } from '@/records/variant';

/** The profit of a price, in money and in percent. Without a cost, the percentage is measured against 1. */
export function profitOf(cost: number, price: number) {
  const amount = roundMoney(price - cost);
  return { amount, percent: Math.round((amount * 100) / (cost || 1)) };
}

export function VariantPrices({ variant, onEdit }: { variant: VariantDetails; onEdit: () => void }) {
  const { colors } = useTheme();
  const { formatAmount } = useAppSettings();
  const { isFixedPrice, unitPrice } = useInventory(variant);
  const isFixedByStore = useSiteContext().currentStore?.settings.fix_price_enforced;
  const { cost, final } = variant.price;
  const last = profitOf(cost, final);
  const first = profitOf(cost, unitPrice);

  return (
    <AppSurface gap={12}>
      <View style={styles.prices}>
        <Price label="Cost Price" amount={formatAmount(cost)} />
        <Price label="Final Price" amount={formatAmount(final)} />
        {isFixedPrice ? null : <Price label="Initial Price" amount={formatAmount(unitPrice)} />}
      </View>
      {isFixedByStore ? (
        <Text variant="bodySmall" style={{ color: colors.warning }}>
          Prices are set to fix for all products of this store.
        </Text>
      ) : null}
      <Divider />
      {isFixedPrice ? (
        <ValueRow label="Profit" value={`${formatAmount(last.amount)} (~ ${last.percent}%)`} color={colors.success} />
      ) : (
        <>
          <ValueRow label="Profit Range" value={`${formatAmount(last.amount)} — ${formatAmount(first.amount)}`} />
          <ValueRow label="Percentage Profit" value={`~ ${last.percent}% — ${first.percent}%`} color={colors.success} />
        </>
      )}
      <AppButton mode="outlined" size="sm" icon="pencil" onPress={onEdit}>
        Edit Price
      </AppButton>
    </AppSurface>
  );
}

function Price({ label, amount }: { label: string; amount: string }) {
  const { colors } = useTheme();
  return (
    <View>
      <Text variant="labelMedium" style={{ color: colors.onSurfaceVariant }}>
        {label}
      </Text>
      <Amount variant="titleMedium">{amount}</Amount>
    </View>
  );
}

const styles = StyleSheet.create({
  // Long prices wrap instead of being cut.
  prices: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', gap: 12 },
});
