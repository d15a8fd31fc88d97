import { affiliate } from './affiliate/feature';
import { ai } from './ai/feature';
import { appSettings } from './app-settings/feature';
import { attendance } from './attendance/feature';
import { auth } from './auth/feature';
import type { Feature } from './core/feature';
import { customers } from './customers/feature';
import { dataExport } from './data-export/feature';
import { expenses } from './expenses/feature';
import { hiring } from './hiring/feature';
import { insights } from './insights/feature';
import { inventory } from './inventory/feature';
import { leaving } from './leaving/feature';
import { media } from './media/feature';
import { notifications } from './notifications/feature';
import { onboarding } from './onboarding/feature';
import { organizations } from './organizations/feature';
import { policies } from './policies/feature';
import { products } from './products/feature';
import { purchases } from './purchases/feature';
import { sales } from './sales/feature';
import { stores } from './stores/feature';
import { suppliers } from './suppliers/feature';
import { support } from './support/feature';
import { tasks } from './tasks/feature';
import { users } from './users/feature';
import { wallet } from './wallet/feature';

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
  tasks,
  leaving,
  attendance,
  hiring,
  suppliers,
  purchases,
  affiliate,
  wallet,
  insights,
  ai,
  support,
  notifications,
  dataExport,
];
