import { useQueryClient } from '@tanstack/react-query';
import { lastDigits } from '@/core/formats/people';
import { plainText } from '@/core/formats/reads-alike';
import { tellThere } from '@/old/questions';
import type { Customer, CustomerDraft } from '@/records/customer';
import { customerApi } from '@/sales/customers/api';
import { customerKeys, useCustomerSave } from '@/sales/customers/queries';

type Values = Omit<CustomerDraft, 'store'>;

const toWords = ({ full_name, phone, email }: Customer) => [full_name, phone, email];

/** With two entries, a customer would have two balances. Two of a name are told apart by their numbers. */
function findKnown({ phone, ...others }: Values, known: Customer[] = []) {
  const digits = lastDigits(phone);
  const entered = Object.entries(others).filter(([, value]) => plainText(value));
  return known.find(
    (customer) =>
      digits &&
      lastDigits(customer.phone) === digits &&
      entered.every(([name, value]) => plainText(value) === plainText(customer[name as keyof typeof others])),
  );
}

/** How a form saves a new customer once, however many answers get lost. `known` are those that the store has already. */
export function useCustomerCreation(storeId: number, known?: Customer[]) {
  const { mutateAsync } = useCustomerSave(storeId);
  const cache = useQueryClient();
  return {
    async save(values: Values) {
      const there = findKnown(values, known);
      if (there) {
        tellThere([toWords(there)]);
        return there;
      }
      const { first_name, last_name, address, phone, email } = values;
      return mutateAsync({
        store: storeId,
        first_name: first_name.trim(),
        last_name: last_name.trim(),
        address: address.trim(),
        phone: phone.trim(),
        email: email.trim(),
      });
    },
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
        say: toWords,
      },
    },
  };
}
