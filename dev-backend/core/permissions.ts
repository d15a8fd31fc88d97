import { INSIGHT_METRICS } from '@/core/permissions/permission-codes';
import type { PermissionCatalogGroup } from '@/records/organization';

/** All permissions by module, each with a description. */
const modules = {
  organization: {
    'organization.view': 'See the organization',
    'organization.manage': 'Change the organization and its settings',
    'organization.delete': 'Delete the organization',
  },
  'organization.members': {
    'organization.members.view': 'See members',
    'organization.members.manage': 'Invite, change and remove members',
  },
  'organization.role': {
    'organization.role.view': 'See roles',
    'organization.role.manage': 'Create and change roles',
  },
  store: {
    'store.view': 'See assigned stores',
    'store.manage': 'Change a store and its settings',
    'store.create': 'Open a store',
    'store.delete': 'Delete a store',
  },
  product: {
    'product.view': 'See products',
    'product.create': 'Add products',
    'product.update': 'Change products and prices',
    'product.delete': 'Archive and delete products',
  },
  sale: {
    'sale.create': 'Make sales',
    'sale.view': 'See sales',
    'sale.reverse': 'Return and exchange sold items',
    'sale.return.approve': 'Approve returns',
    'sale.document': 'Issue receipts and slips',
  },
  inventory: {
    'inventory.view': 'See stock',
    'inventory.adjust': 'Receive, move and correct stock',
  },
  customer: {
    'customer.view': 'See customers',
    'customer.manage': 'Add, change and remove customers',
  },
  supplier: {
    'supplier.view': 'See suppliers',
    'supplier.manage': 'Change the supplier profile and catalogue',
    'supplier.connect': 'Connect with suppliers',
  },
  purchase_order: {
    'purchase_order.view': 'See purchase orders',
    'purchase_order.create': 'Place purchase orders',
    'purchase_order.manage': 'Approve, ship and receive purchase orders',
  },
  expense: {
    'expense.view': 'See expenses',
    'expense.create': 'Record expenses',
    'expense.update': 'Change expenses',
    'expense.delete': 'Delete expenses',
    'expense.approve': 'Approve expenses',
    'expense_budget.view': 'See budgets',
    'expense_budget.manage': 'Set budgets',
  },
  task: {
    'task.view': 'See tasks',
    'task.manage': 'Assign and approve tasks',
  },
  ai: {
    'ai.chat': 'Ask the assistant',
    'ai.memory.manage': 'Change what the assistant remembers',
  },
} as const;

type Codes<Groups> = { [Module in keyof Groups]: keyof Groups[Module] }[keyof Groups];
type InsightMetric = (typeof INSIGHT_METRICS)[number];

export type Permission =
  Codes<typeof modules> | 'insights.view' | `insights.${InsightMetric}` | `insights.organization.${InsightMetric}`;

const insightPermissions = [
  { key: 'insights.view', description: 'Open the insights' },
  ...INSIGHT_METRICS.map((metric) => ({
    key: `insights.${metric}`,
    description: `See ${metric.replaceAll('_', ' ')} of a store`,
  })),
  ...INSIGHT_METRICS.map((metric) => ({
    key: `insights.organization.${metric}`,
    description: `See ${metric.replaceAll('_', ' ')} of the whole organization`,
  })),
];

export const permissionCatalog: PermissionCatalogGroup[] = [
  ...Object.entries(modules).map(([module, permissions]) => ({
    module,
    permissions: Object.entries(permissions).map(([key, description]) => ({ key, description })),
  })),
  { module: 'insights', permissions: insightPermissions },
];

export const allPermissions = permissionCatalog.flatMap((group) => group.permissions.map(({ key }) => key));

const ownerOnly = ['organization.delete'];
const staff: Permission[] = [
  'store.view',
  'product.view',
  'inventory.view',
  'sale.create',
  'sale.view',
  'sale.document',
  'customer.view',
  'customer.manage',
  'task.view',
];
const manager: Permission[] = [
  ...staff,
  'organization.view',
  'organization.members.view',
  'organization.members.manage',
  'organization.role.view',
  'store.manage',
  'product.create',
  'product.update',
  'product.delete',
  'inventory.adjust',
  'sale.reverse',
  'sale.return.approve',
  'supplier.view',
  'purchase_order.view',
  'purchase_order.create',
  'purchase_order.manage',
  'expense.view',
  'expense.create',
  'expense.update',
  'expense_budget.view',
  'task.manage',
  'ai.chat',
  'insights.view',
  'insights.operations',
  'insights.sales',
  'insights.revenue',
  'insights.expenses',
  'insights.customer_metrics',
  'insights.employee_metrics',
  'insights.supplier_metrics',
];

/** The roles of a new organization. "*" stands for all permissions. */
export const builtInRoles = [
  { name: 'owner', permissions: ['*'], locked: true },
  { name: 'partner', permissions: allPermissions.filter((key) => !ownerOnly.includes(key)), locked: false },
  { name: 'admin', permissions: manager as string[], locked: false },
  { name: 'employee', permissions: staff as string[], locked: false },
  { name: 'member', permissions: ['store.view', 'product.view', 'task.view'], locked: false },
];
