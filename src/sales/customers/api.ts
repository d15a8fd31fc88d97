import { appendToFormData } from '@/core/formats/form-data';
import { api } from '@/core/requests/api';
import { readList } from '@/core/requests/paging';
import type { Customer, CustomerDetail, CustomerDraft } from '@/records/customer';

export const customerApi = {
  list: (storeId: number) => readList<Customer>(['stores', storeId, 'customers']),
  detail: (customerId: number) => api.get<CustomerDetail>(['customers', customerId], { quiet: [404] }),
  create: (storeId: number, customer: CustomerDraft) =>
    api.post<CustomerDetail>(['stores', storeId, 'customers'], appendToFormData(customer)),
  /** The page says itself when it fails. */
  delete: (customerId: number) => api.delete(['customers', customerId]),
};
