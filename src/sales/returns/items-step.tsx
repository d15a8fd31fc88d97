import { Alert, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useAlertOperations } from '@/core/alerts/alert-context';
import { sumOf, toggled } from '@/core/formats/lists';
import { useBoolean } from '@/core/use-boolean';
import { useGrowingList } from '@/core/use-growing-list';
import { AppButton } from '@/design/buttons/button';
import { Glyph } from '@/design/pictures/glyph';
import { AppSectionHeader } from '@/design/texts/section-header';
import { useTheme } from '@/design/theme/use-theme';
import { useVariantLookup } from '@/pos/use-variant-lookup';
import { ScannerDialog } from '@/products/scanner/scanner-dialog';
import type { Sale, SaleItem } from '@/records/sale';
import { itemName } from '../sale-facts';
import { ReturnLine } from './return-line';
import {
  firstEntry,
  getSaleItemVariantId,
  type ReturnDraft,
  type ReturnEntry,
  returnableQty,
  tickedLines,
} from './return-rules';
import type { SaleReturn } from './use-sale-return';

type Change = SaleReturn['change'];

const withLine = ({ entries }: ReturnDraft, item: SaleItem, changes: Partial<ReturnEntry>) => ({
  entries: { ...entries, [item.id]: { ...(entries[item.id] ?? firstEntry(item)), ...changes } },
});

const NOT_ON_SALE = {
  title: 'Not on this sale',
  message: 'Scanned product is not among the returnable items for this receipt.',
};

interface ItemsStepProps {
  sale: Sale;
  draft: ReturnDraft;
  change: Change;
}

/** The user ticks or scans the goods that come back. */
export function ItemsStep({ sale, draft, change }: ItemsStepProps) {
  const { colors } = useTheme();
  const { showSnackbar } = useAlertOperations();
  const scanner = useBoolean();
  const returnable = sale.items.filter(returnableQty);
  const lines = useGrowingList(returnable);
  const units = sumOf(tickedLines(sale, draft), ({ qty }) => qty);

  const chosenQty = ({ id }: SaleItem) => (draft.ticked.has(id) && draft.entries[id]?.qty) || 0;

  const lookup = useVariantLookup({
    read: ({ id }) => returnable.find((item) => id && getSaleItemVariantId(item) === id),
    onFound: (item, camera) => {
      if (!item) {
        showSnackbar({ ...NOT_ON_SALE, variant: 'info' });
        camera.resume();
        return;
      }
      const qty = Math.min(chosenQty(item) + 1, returnableQty(item));
      change((now) => ({ ticked: new Set(now.ticked).add(item.id), ...withLine(now, item, { qty }) }));
      scanner.onFalse();
      const message = `${itemName(item)} added to return.`;
      showSnackbar({ title: 'Item matched', message, variant: 'success' });
    },
    onFailed: (isUnknown, camera) => {
      if (isUnknown) {
        const message = 'Could not find a product for this barcode.';
        showSnackbar({ title: 'Scan failed', message, variant: 'error' });
      }
      camera.resume();
    },
  });

  return (
    <>
      <AppSectionHeader
        title="Step 1: Select items to return"
        action={
          <AppButton
            size="sm"
            mode="outlined"
            icon="barcode-scan"
            disabled={!returnable.length}
            onPress={scanner.onTrue}
          >
            Scan item
          </AppButton>
        }
      />
      <ScannerDialog title="Scan return item" dialog={scanner} {...lookup} />
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        Scan a product barcode to auto-select the matching returnable item from this sale.
      </Text>
      {lines.map((item) => (
        <CheckedLine key={item.id} item={item} ticked={draft.ticked} entry={draft.entries[item.id]} change={change} />
      ))}
      {returnable.length ? null : (
        <View style={styles.none}>
          <Glyph name="alert-circle-outline" size={20} color={colors.onSurfaceVariant} />
          <Text variant="bodyMedium">No items previously delivered</Text>
        </View>
      )}
      <Text variant="titleSmall">{`Total return qty: ${units}`}</Text>
    </>
  );
}

interface CheckedLineProps {
  item: SaleItem;
  ticked: ReadonlySet<number>;
  entry?: ReturnEntry;
  change: Change;
}

/** Gets only the values of its own line, so that typing in one line doesn't draw the others. */
function CheckedLine({ item, ticked, entry = firstEntry(item), change }: CheckedLineProps) {
  const set = (changes: Partial<ReturnEntry>) => {
    const { qty, conditions, conditionsQty } = { ...entry, ...changes };
    const divided = sumOf(conditions, (condition) => conditionsQty[condition] ?? 0);
    if (changes.conditionsQty && divided > qty) {
      Alert.alert('Max reached', 'You have reached the maximum returning item quantity.');
    } else change((draft) => withLine(draft, item, changes));
  };
  const toggle = () =>
    change((draft) => ({ ticked: new Set(toggled([...draft.ticked], item.id)), ...withLine(draft, item, {}) }));

  return <ReturnLine item={item} ticked={ticked} entry={entry} onToggle={toggle} onChange={set} />;
}

const styles = StyleSheet.create({
  none: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});
