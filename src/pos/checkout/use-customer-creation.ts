import { useQueryClient } from '@tanstack/react-query';
import { isSubsetDeep } from '@/core/formats/lists';
import { createOnce } from '@/core/requests/once/create-once';
import type { Customer, CustomerDraft } from '@/records/customer';
import { customerApi } from '@/sales/customers/api';
import { customerKeys, useCustomerSave } from '@/sales/customers/queries';

/** Saves a customer once, however many answers get lost. `known` are those that the store has already. */
export function useCustomerCreation(storeId: number, known?: Customer[]) {
  const { mutateAsync } = useCustomerSave(storeId);
  const cache = useQueryClient();
  /** Somebody who turns out to be saved can be chosen at once. */
  async function readAll() {
    const all = await customerApi.list(storeId);
    cache.setQueryData(customerKeys.list(storeId), all);
    return all;
  }
  /** `entered` stands for the opened form. */
  return (draft: CustomerDraft, entered: object): Promise<Customer> => {
    // On a slow line the form is there before the list: then it is somebody who has not bought anything yet.
    const isIt = (customer: Customer) =>
      isSubsetDeep(draft, customer) && (known !== undefined || customer.last_order_at === null);
    return createOnce<Customer>({
      what: ['customer', draft],
      form: `customer of store ${storeId}`,
      entered,
      create: () => mutateAsync(draft),
      find: async () => (await readAll()).filter(isIt),
      known: known?.filter(isIt) ?? [],
    });
  };
}
