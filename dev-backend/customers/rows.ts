import type { Collection } from '../core/collection';

export interface CustomerRow {
  id: number;
  store: number;
  first_name: string;
  last_name: string;
  phone: string;
  email: string;
  address: string;
  created_at: string;
}

declare module '../core/data' {
  interface Collections {
    customers: Collection<CustomerRow>;
  }
  interface PathRowsInStore {
    customer: CustomerRow;
  }
}
