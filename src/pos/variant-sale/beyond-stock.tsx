import { Alert } from 'react-native';
import { Text } from 'react-native-paper';
import { type OpenFlag, useBoolean } from '@/core/use-boolean';
import { useResettableState } from '@/core/use-resettable-state';
import { AppSurface } from '@/design/cards/surface';
import { ListRow } from '@/design/lists/list-row';
import { useTheme } from '@/design/theme/use-theme';
import { CustomDialog } from '@/design/windows/custom-dialog';
import { QuantityInput } from '@/forms/quantity-input';
import { type SaleUnits, withBackorder, withReserved } from './sale-units';
import type { Allocation } from './stock-card';

interface BeyondStockProps {
  allocation: Allocation;
  units: SaleUnits;
  setUnits: (units: SaleUnits) => void;
}

const deny = (message: string) => Alert.alert('Action Denied!', message);

/** Two rows that add reserved or back-ordered units to a sale. */
export function BeyondStock({ allocation, units, setUnits }: BeyondStockProps) {
  const reserved = useBoolean();
  const backorder = useBoolean();
  const { availableQty, reservedStock } = allocation;
  const reservedLeft = reservedStock - allocation.fromReserved;
  const hasFreeUnits = units.quantity < availableQty;

  const openReserved = () => {
    if (hasFreeUnits) deny('Use up all available quantity before selling from reserved.');
    else reserved.onTrue();
  };
  const openBackorder = () => {
    if (hasFreeUnits) deny('Use up all available quantity before creating backorder.');
    else if (reservedLeft > 0) deny('Reserved quantity is still available. Use it before backordering.');
    else backorder.onTrue();
  };

  return (
    <AppSurface padding={{ horizontal: 16 }}>
      <ListRow
        title="Sell from reserved"
        icon="arrow-up"
        description="You can sell from reserved stock, but you will be in debt to the previous customers."
        value={String(reservedLeft)}
        disabled={reservedStock === 0}
        onPress={openReserved}
      />
      <ListRow
        last
        title="Back order stock"
        icon="arrow-down"
        description="You can backorder stock, but you will be in debt to the current customer."
        value={String(allocation.backorderedQty)}
        onPress={openBackorder}
      />
      <UnitsDialog
        dialog={reserved}
        title="Sell from reserved"
        caution="Selling from reserved stock puts you in debt to former customers. The quantity used now will be added to backorder and should be restocked quickly."
        question={`How much quantity do you need from reserved?\nTotal reserved: ${reservedStock}`}
        note="This quantity becomes backordered for reserved customers."
        chosen={units.fromReserved}
        max={reservedStock}
        onAdd={(quantity) => setUnits(withReserved(quantity, availableQty))}
      />
      <UnitsDialog
        dialog={backorder}
        title="Backorder stock"
        caution="Backordering puts you in debt to the current customer. Enter only what you can restock quickly."
        note="This quantity will be backordered for the current customer."
        chosen={allocation.backorderedQty + allocation.unallocatedQty}
        onAdd={(quantity) => setUnits(withBackorder(units, quantity, availableQty))}
      />
    </AppSurface>
  );
}

interface UnitsDialogProps {
  dialog: OpenFlag;
  title: string;
  caution: string;
  question?: string;
  note: string;
  chosen: number;
  max?: number;
  onAdd: (quantity: number) => void;
}

/** Asks how many units to add. */
function UnitsDialog({ dialog, title, caution, question, note, chosen, max, onAdd }: UnitsDialogProps) {
  const { colors } = useTheme();
  const isOpen = Boolean(dialog.value);
  const [typed, setTyped] = useResettableState<number | undefined>(undefined, isOpen);
  const quantity = typed ?? chosen;

  const add = () => {
    onAdd(quantity);
    dialog.onFalse();
  };
  return (
    <CustomDialog
      visible={isOpen}
      onHide={dialog.onFalse}
      title={title}
      okButton={{ label: 'Add to sale', onPress: add }}
      content={
        <>
          <Text variant="bodyMedium" style={{ color: colors.error }}>{`CAUTION!\n${caution}`}</Text>
          {question ? <Text variant="bodyMedium">{question}</Text> : null}
          <QuantityInput
            name="quantity"
            label="Enter quantity"
            data={{ quantity }}
            max={max}
            onChange={(_, next) => setTyped(next)}
            helperText={note}
          />
        </>
      }
    />
  );
}
