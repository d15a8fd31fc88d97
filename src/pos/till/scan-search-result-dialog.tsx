import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAppSettings } from '@/core/display-settings';
import { goTo } from '@/core/routes/go-to';
import { workspaceRoutes } from '@/core/routes/workspace-routes';
import type { OpenFlag } from '@/core/use-boolean';
import { useResettableState } from '@/core/use-resettable-state';
import { KvrImage } from '@/design/pictures/kvr-image';
import { Amount } from '@/design/texts/amount';
import { Chip2 } from '@/design/texts/chip';
import { CustomDialog } from '@/design/windows/custom-dialog';
import { QuantityInput } from '@/forms/quantity-input';
import type { VariantOnSale } from '@/records/variant';
import { useInventory } from '../use-inventory';
import { isLowStock, isOutOfStock } from './stock-filter';

interface ScanSearchResultDialogProps {
  variant: VariantOnSale;
  dialog: OpenFlag;
}

/** Shows the scanned variant and asks for the quantity. */
export function ScanSearchResultDialog({ variant, dialog }: ScanSearchResultDialogProps) {
  const isOpen = Boolean(dialog.value);
  const [quantity, setQuantity] = useResettableState(0, isOpen);

  const sell = () => {
    dialog.onFalse();
    goTo(workspaceRoutes.posProduct(variant.id, { qty: quantity }));
  };
  return (
    <CustomDialog
      visible={isOpen}
      onHide={dialog.onFalse}
      title="Scan Result"
      content={<Found variant={variant} quantity={quantity} setQuantity={setQuantity} />}
      okButton={{ label: 'Open Variant Sale Page', onPress: sell, disabled: quantity === 0 }}
    />
  );
}

type FoundProps = { variant: VariantOnSale; quantity: number; setQuantity: (quantity: number) => void };

function Found({ variant, quantity, setQuantity }: FoundProps) {
  const { formatAmount } = useAppSettings();
  const { unitPrice, availableQty } = useInventory(variant);
  return (
    <>
      <KvrImage source={variant.image} alt={variant.label} purpose="product" height={160} contentFit="cover" />
      <View style={styles.facts}>
        <Text variant="titleMedium">{variant.label}</Text>
        <Amount variant="headlineSmall">{formatAmount(unitPrice)}</Amount>
      </View>
      <View style={styles.line}>
        <View>
          {variant.condition === 'used' ? <Text variant="bodyMedium">Condition: Used</Text> : null}
          <Text variant="bodyMedium">{`Available quantity: ${availableQty}`}</Text>
        </View>
        {isOutOfStock(variant) ? (
          <Chip2 size="xs" themeColor="errorContainer" label="Out of stock" />
        ) : isLowStock(variant) ? (
          <Chip2 size="xs" themeColor="error" label="Low in stock" />
        ) : null}
      </View>
      <View style={styles.line}>
        <Text variant="titleSmall">Enter Quantity</Text>
        <QuantityInput
          style="minimal"
          name="qty"
          data={{ qty: quantity }}
          max={availableQty}
          onChange={(_, next) => setQuantity(next)}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  facts: { gap: 4 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
});
