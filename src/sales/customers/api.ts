import { appendToFormData } from '@/core/formats/form-data';
import { api } from '@/core/requests/api';
import { nullIfNotFound, requireField } from '@/core/requests/api-error';
import { fillGaps, type Reply } from '@/core/requests/fill-gaps';
import { readLongList } from '@/core/requests/long-list';
import { toPage } from '@/core/requests/paging';
import type { Customer, CustomerDetail, CustomerDraft } from '@/records/customer';

const customerDefaults: CustomerDetail = {
  id: 0,
  store: 0,
  first_name: '',
  last_name: '',
  full_name: '',
  phone: '',
  email: '',
  address: '',
  total_orders: 0,
  total_spent: null,
  last_order_at: null,
  created_at: '',
  recent_sales: [],
};

const readCustomer = (reply: Reply<CustomerDetail>) => fillGaps(customerDefaults, reply);

export const customerApi = {
  list: async (storeId: number): Promise<Customer[]> => {
    const reply = await readLongList(['stores', storeId, 'customers']);
    return toPage<Reply<CustomerDetail>>(reply).results.map(readCustomer);
  },
  detail: (customerId: number) =>
    api.get<Reply<CustomerDetail>>(['customers', customerId], { quiet: [404] }).then(readCustomer),
  create: (storeId: number, customer: CustomerDraft) =>
    requireField(
      'id',
      api.post<Reply<CustomerDetail>>(['stores', storeId, 'customers'], appendToFormData(customer)),
    ).then(readCustomer),
  /** A customer who was deleted before counts as deleted. */
  delete: (customerId: number) => nullIfNotFound(api.delete(['customers', customerId])),
};
