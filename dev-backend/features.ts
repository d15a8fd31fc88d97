import { affiliate } from './affiliate/feature';
import { appSettings } from './app-settings/feature';
import { auth } from './auth/feature';
import type { Feature } from './core/feature';
import { customers } from './customers/feature';
import { dataExport } from './data-export/feature';
import { expenses } from './expenses/feature';
import { inventory } from './inventory/feature';
import { media } from './media/feature';
import { notifications } from './notifications/feature';
import { onboarding } from './onboarding/feature';
import { organizations } from './organizations/feature';
import { policies } from './policies/feature';
import { products } from './products/feature';
import { sales } from './sales/feature';
import { stores } from './stores/feature';
import { users } from './users/feature';

/**
 * Everything that the backend can do. A new feature is a folder like `customers`, and a line here. In this order the
 * features fill the demo business.
 */
export const features: Feature[] = [
  auth,
  users,
  appSettings,
  media,
  policies,
  organizations,
  onboarding,
  stores,
  inventory,
  products,
  customers,
  sales,
  expenses,
  affiliate,
  notifications,
  dataExport,
];
