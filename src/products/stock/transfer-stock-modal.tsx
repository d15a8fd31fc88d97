import { inWords } from '@/core/formats/text';
import { checkName } from '@/core/look-again';
import { getAccessibleStores } from '@/core/permissions/roles';
import { isNoReply } from '@/core/requests/api-error';
import { tellAfterwards } from '@/core/requests/caller';
import { useLocalAuth } from '@/core/session/auth-context';
import type { OpenFlag } from '@/design/use-boolean';
import { SelectInput } from '@/forms/select-input';
import { FormTextInput } from '@/forms/text-input';
import { useOrgInfo } from '@/organizations/use-org';
import type { Variant } from '@/records/variant';
import { StoreNamed } from '@/stores/store-named';
import { productApi } from '../api';
import { useInventoryTransfer } from '../changes';
import { useProductRoute } from '../use-product-route';
import { tellEnteredThere } from './others-moves';
import { StockDialog, StockFacts } from './stock-dialog';
import { unitsRule } from './units-rule';
import { useStockForm } from './use-stock-form';

type TransferStockModalProps = { variant: Variant; transferModal: OpenFlag; refetch: () => unknown };

export function TransferStockModal({ variant, transferModal, refetch }: TransferStockModalProps) {
  const { storeId } = useProductRoute();
  const { orgId, stores } = useOrgInfo();
  const { refetchUser } = useLocalAuth();
  const transfer = useInventoryTransfer(orgId, storeId);
  const available = variant.inventory_stock.available_qty;
  const others = stores.filter(({ id }) => id !== storeId).map(({ id, name }) => ({ label: name, value: String(id) }));

  const form = useStockForm({
    about: variant.title,
    dialog: transferModal,
    // Where there is but one, nobody has to choose it.
    start: { to_store_id: others.length === 1 ? (others[0]?.value ?? '') : '', quantity: '', note: '' },
    moves: { storeId, variantId: variant.id },
    check: ({ to_store_id }) => checkName(to_store_id, stores, async () => getAccessibleStores(await refetchUser())),
    send: async ({ to_store_id, quantity, note }, entry) => {
      const data = {
        variant_id: variant.id,
        from_store_id: storeId,
        to_store_id: Number(to_store_id),
        quantity: Number(quantity),
        note: note || undefined,
      };
      const there = others.find(({ value }) => value === to_store_id)?.label;
      const read = () => productApi.latestMoves(data.to_store_id, variant.id);
      const tell = () => tellAfterwards(tellEnteredThere(read, data.quantity, inWords([variant.title, there])));
      const isMade = await transfer.mutateAsync({ data, entry }).catch((error) => {
        // Whoever finds it in the list does not send it again.
        if (isNoReply(error)) tell();
        throw error;
      });
      if (isMade) tell();
      return isMade && { title: 'Stock transferred', message: 'Stock transferred successfully' };
    },
    failed: { title: 'Transfer failed', message: 'Failed to transfer stock' },
    refetch,
  });

  const { f } = form;
  return (
    <StockDialog
      title="Transfer stock"
      form={form}
      action="Transfer"
      lacks={!others.length && 'You work in no other store to which these could go.'}
    >
      <StoreNamed storeId={storeId} />
      <StockFacts title={variant.title} lines={[`Available quantity: ${available}`]} />
      <SelectInput
        {...f.raw<string>('to_store_id', {
          label: 'Destination store',
          validate: (id) => Number(id) > 0 || 'Select a destination store',
        })}
        required
        placeholder="Select destination store"
        options={others}
      />
      <FormTextInput
        {...f.number('quantity', {
          label: 'Quantity',
          required: true,
          validate: unitsRule('Enter a quantity greater than zero', form.limitOf(available)),
        })}
        placeholder="e.g. 5"
      />
      <FormTextInput {...f.text('note')} title="Note (optional)" placeholder="Weekly restock" />
    </StockDialog>
  );
}
