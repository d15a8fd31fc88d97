import { z } from 'zod';
import { formatPrice } from '@/core/formats/money';
import type { Customer, CustomerDetail } from '@/records/customer';
import { email, form, part, phone } from '../core/body';
import type { Feature } from '../core/feature';
import { newestFirst } from '../core/lists';
import { sum } from '../core/money';
import { invalid, refusal } from '../core/refusal';
import { created, del, get, post } from '../core/route';
import { notifyLeaders } from '../notifications/notify';
import { logActivity } from '../organizations/activities';
import { saleTotals } from '../sales/totals';
import { fullName } from '../users/person';
import { customerDetail, customerRecord } from './records';
import { seedCustomers } from './seed';

const readers = ['customer.view', 'customer.manage'] as const;

const customerForm = form({
  store: part.number,
  first_name: z.string().trim(),
  last_name: z.string().trim(),
  phone,
  email,
  address: z.string().trim(),
});

export const customers: Feature = {
  collections: { customers: 15_001 },
  ids: { customer: { of: 'customers', store: ({ store }) => store } },
  seed: seedCustomers,
  routes: [
    get('/stores/:storeId/customers/', { access: readers }, ({ data, store, standing }): Customer[] =>
      newestFirst(data.customers.where('store', store.id)).map((row) => customerRecord(data, row, standing)),
    ),

    post('/stores/:storeId/customers/', { access: 'customer.manage', body: customerForm }, (call) => {
      const { data, store, body, standing, now } = call;
      if (body.store !== store.id) throw invalid({ store: 'Save the customer in their own store.' });
      if (!fullName(body)) throw invalid({ first_name: 'First name is required.' });
      const row = data.customers.insert({ ...body, created_at: now });
      logActivity(call, 'create', `Added the customer ${fullName(row)}`, store.id);
      if (store.settings.notify_on_new_customer) {
        notifyLeaders(call, {
          type: 'customer.created',
          title: `New customer in ${store.name}`,
          body: `${fullName(row)} is a customer now.`,
          payload: { route: '/org/customers/[customerId]', params: { customerId: row.id, storeId: store.id } },
        });
      }
      return created(customerRecord(data, row, standing));
    }),

    get(
      '/customers/:customerId/',
      { access: readers },
      ({ data, customer, standing }): CustomerDetail => customerDetail(data, customer, standing),
    ),

    del('/customers/:customerId/', { access: 'customer.manage' }, (call) => {
      const { data, store, organization, customer } = call;
      const debt = sum(data.sales.where('customer', customer.id), (sale) => saleTotals(data, sale).amount_due);
      if (debt) throw refusal(400, `${fullName(customer)} still owes ${formatPrice(debt, organization.currency)}.`);
      for (const { id } of [...data.sales.where('customer', customer.id)]) data.sales.update(id, { customer: null });
      data.customers.remove(customer.id);
      logActivity(call, 'delete', `Deleted the customer ${fullName(customer)}`, store.id);
    }),
  ],
};
