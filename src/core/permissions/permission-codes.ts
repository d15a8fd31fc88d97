/** The sections of the business's figures. Each has its own permission. */
export const INSIGHT_METRICS = [
  'operations',
  'sales',
  'revenue',
  'cost',
  'expenses',
  'profit',
  'margin',
  'loss',
  'cash_flow',
  'inventory_value',
  'customer_metrics',
  'employee_metrics',
  'supplier_metrics',
  'forecasts',
  'comparisons',
] as const;

type Metric = (typeof INSIGHT_METRICS)[number];

const codesOf = <Prefix extends string>(prefix: Prefix, root: string) =>
  Object.fromEntries(INSIGHT_METRICS.map((metric) => [`${prefix}${metric}`, `${root}.${metric}`])) as Record<
    `${Prefix}${Metric}`,
    string
  >;

/** The backend's code for each permission. */
export const perms_map = {
  make_sales: 'sale.create',
  view_sales: 'sale.view',
  reverse_sales: 'sale.reverse',
  approve_returns: 'sale.return.approve',
  generate_sale_documents: 'sale.document',
  view_products: 'product.view',
  create_products: 'product.create',
  update_products: 'product.update',
  delete_products: 'product.delete',
  view_inventory: 'inventory.view',
  adjust_inventory: 'inventory.adjust',
  view_suppliers: 'supplier.view',
  manage_supplier: 'supplier.manage',
  connect_supplier: 'supplier.connect',
  view_purchase_orders: 'purchase_order.view',
  create_purchase_orders: 'purchase_order.create',
  manage_purchase_orders: 'purchase_order.manage',
  view_expenses: 'expense.view',
  create_expenses: 'expense.create',
  update_expenses: 'expense.update',
  delete_expenses: 'expense.delete',
  approve_expenses: 'expense.approve',
  view_expense_budgets: 'expense_budget.view',
  manage_expense_budgets: 'expense_budget.manage',
  use_ai_chat: 'ai.chat',
  manage_ai_memory: 'ai.memory.manage',
  view_insights: 'insights.view',
  view_store: 'store.view',
  manage_store: 'store.manage',
  create_store: 'store.create',
  delete_store: 'store.delete',
  view_org_members: 'organization.members.view',
  manage_org_members: 'organization.members.manage',
  view_org_roles: 'organization.role.view',
  manage_org_roles: 'organization.role.manage',
  view_org: 'organization.view',
  manage_org: 'organization.manage',
  delete_org: 'organization.delete',
  view_customers: 'customer.view',
  manage_customers: 'customer.manage',
  view_tasks: 'task.view',
  manage_tasks: 'task.manage',
  ...codesOf('view_insights_', 'insights'),
  ...codesOf('view_org_insights_', 'insights.organization'),
} as const;

export type PermissionKey = keyof typeof perms_map;
