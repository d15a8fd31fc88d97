import { isSubsetDeep } from '@/core/formats/lists';
import { createOnce } from '@/core/requests/create-once';
import type { Customer, CustomerDraft } from '@/records/customer';
import { customerApi } from '@/sales/customers/api';
import { useCustomerSave } from '@/sales/customers/queries';

/** Saves a customer once, however many answers get lost. `known` are those that the store has already. */
export function useCustomerCreation(storeId: number, known?: Customer[]) {
  const { mutateAsync } = useCustomerSave(storeId);
  return (draft: CustomerDraft): Promise<Customer> => {
    // On a slow line the form is there before the list: then it is somebody who has not bought anything yet.
    const isIt = (customer: Customer) =>
      isSubsetDeep(draft, customer) && (known !== undefined || customer.last_order_at === null);
    return createOnce<Customer>({
      what: ['customer', draft],
      create: () => mutateAsync(draft),
      find: async () => (await customerApi.list(storeId)).filter(isIt),
      known: known?.filter(isIt) ?? [],
    });
  };
}
