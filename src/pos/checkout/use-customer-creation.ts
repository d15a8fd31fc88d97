import { useQueryClient } from '@tanstack/react-query';
import type { Customer, CustomerDraft } from '@/records/customer';
import { customerApi } from '@/sales/customers/api';
import { customerKeys, useCustomerSave } from '@/sales/customers/queries';

type Values = Omit<CustomerDraft, 'store'>;

/** How a form saves a new customer once, however many answers get lost. `known` are those that the store has already. */
export function useCustomerCreation(storeId: number, known?: Customer[]) {
  const { mutateAsync } = useCustomerSave(storeId);
  const cache = useQueryClient();
  return {
    save: ({ first_name, last_name, address, phone, email }: Values) =>
      mutateAsync({
        store: storeId,
        first_name: first_name.trim(),
        last_name: last_name.trim(),
        address: address.trim(),
        phone: phone.trim(),
        email: email.trim(),
      }),
    findMade: {
      form: `customer of store ${storeId}`,
      look: {
        /** Somebody who turns out to be saved can be chosen at once. */
        async all() {
          const all = await customerApi.list(storeId);
          cache.setQueryData(customerKeys.list(storeId), all);
          return all;
        },
        // On a slow line the form is there before the list.
        known: known ?? [],
        by: ['phone', 'email', 'first_name', 'last_name'] as const,
        say: ({ full_name, phone, email }: Customer) => [full_name, phone, email],
      },
    },
  };
}
