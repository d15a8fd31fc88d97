/*
 * Builds the addresses of pages from ids and options, so that callers needn't know the parameter
 * names. The paths come from `APP_ROUTES`; `routeHref` adds the parameters, turns them into text
 * and drops those without a value. The functions only return an address, and opening it is up to
 * the caller.
 */
import { APP_ROUTES, type RouteParams, routeHref } from './app-routes';

/**
 * Both kinds give the same address, since `routeHref` writes 5 as "5".
 */
type Id = string | number;

/** The pages of the workspace, as functions of their parameters. */
export const workspaceRoutes = {
  home: () => APP_ROUTES.workspaceHome,
  appSettings: () => APP_ROUTES.orgAppSettings,
  affiliate: () => APP_ROUTES.orgAffiliate,
  wallet: () => APP_ROUTES.orgWallet,
  walletSettings: () => APP_ROUTES.orgWalletSettings,
  walletTransactions: () => APP_ROUTES.orgWalletTransactions,
  walletWithdrawals: () => APP_ROUTES.orgWalletWithdrawals,
  walletWithdrawalRequest: () => APP_ROUTES.orgWalletWithdrawalRequest,
  walletBankAccounts: () => APP_ROUTES.orgWalletBankAccounts,
  walletBankAccountAdd: () => APP_ROUTES.orgWalletBankAccountAdd,
  salesList: () => APP_ROUTES.orgHistorySalesList,
  myTasks: () => APP_ROUTES.orgMyTasks,

  // The key must be the name in the route's brackets, which differs from page to page: `id` here,
  // `customerId` for a customer.
  walletTransaction: (id: Id) => routeHref(APP_ROUTES.orgWalletTransactionDetail, { id }),
  walletBankAccount: (id: Id) => routeHref(APP_ROUTES.orgWalletBankAccountDetail, { id }),
  commission: (id: Id) => routeHref(APP_ROUTES.orgAffiliateCommission, { id }),
  customer: (customerId: Id) => routeHref(APP_ROUTES.orgCustomerDetail, { customerId }),
  sales: (params?: RouteParams) => routeHref(APP_ROUTES.orgHistorySales, params),
  // A null or missing store is left out: `sale(7, null)` carries only `saleId: '7'`.
  sale: (saleId: Id, storeId?: Id | null) => routeHref(APP_ROUTES.orgHistorySalesDetail, { saleId, storeId }),
  activities: (params?: RouteParams) => routeHref(APP_ROUTES.orgHistoryActivities, params),
  policy: (slug: Id) => routeHref(APP_ROUTES.orgPolicy, { slug }),
  supportRequest: (requestId: Id) => routeHref(APP_ROUTES.orgSupportRequest, { requestId }),
  // Opens the same page as `myTasks`, with the task as a parameter.
  myTask: (taskId: Id) => routeHref(APP_ROUTES.orgMyTasks, { taskId }),
  storeDetail: (id: Id, tab?: 'settings') => routeHref(APP_ROUTES.orgManagerStoreDetail, { id, tab }),
  // Called without an id, this gives the bare address of the form.
  storeForm: (storeId?: Id) => routeHref(APP_ROUTES.orgManagerStoreForm, { storeId }),
  // This page reads the store from `store`, not from `storeId` as the form does.
  storeAttendance: (store: Id) => routeHref(APP_ROUTES.orgManagerStoreAttendance, { store }),
  organizationForm: (orgId?: Id) => routeHref(APP_ROUTES.orgManagerOrganizationForm, { orgId }),
  member: (memberId: Id, source: 'organization' | 'store', storeId?: Id) =>
    routeHref(APP_ROUTES.orgManagerMember, { memberId, source, storeId }),
  receiptTemplates: (orgId: Id) => routeHref(APP_ROUTES.orgManagerOrganizationReceiptTemplates, { orgId }),
  product: (productId: Id, storeId?: Id) => routeHref(APP_ROUTES.orgManagerProductDetail, { productId, storeId }),
  variant: (variantId: Id, storeId?: Id) => routeHref(APP_ROUTES.orgManagerVariantDetail, { variantId, storeId }),
  productForm: (params?: RouteParams) => routeHref(APP_ROUTES.orgManagerProductForm, params),
  productVariants: (params?: RouteParams) => routeHref(APP_ROUTES.orgManagerProductVariants, params),
  // `params` is spread last, so a `productId` in it would replace the first argument.
  posProduct: (productId: Id, params?: RouteParams) => routeHref(APP_ROUTES.orgPosProduct, { productId, ...params }),
  expense: (expenseId: Id) => routeHref(APP_ROUTES.orgManagerExpenseDetail, { expenseId }),
  expenseForm: (expenseId?: Id) => routeHref(APP_ROUTES.orgManagerExpenseForm, { expenseId }),
  supplier: (orgId: Id) => routeHref(APP_ROUTES.orgManagerSupplierDetail, { orgId }),
  supplierOrder: (poId: Id) => routeHref(APP_ROUTES.orgManagerSupplierOrderDetail, { poId }),
  supplierMessage: (threadId: Id) => routeHref(APP_ROUTES.orgManagerSupplierMessageThread, { threadId }),
};

/**
 * A function here doesn't mean that its page is offered: `isBuilt` and `notificationHref` turn
 * down routes under "/employee".
 */
export const employeeRoutes = {
  home: () => APP_ROUTES.employeeHome,
  attendance: () => APP_ROUTES.employeeAttendance,
  tasks: () => APP_ROUTES.employeeTasks,
  join: () => APP_ROUTES.employeeJoin,
  resign: () => APP_ROUTES.employeeResign,
  jobs: (params?: RouteParams) => routeHref(APP_ROUTES.employeeJobs, params),
};

export const onboardingRoutes = {
  // The step is appended as it stands, so it must come without a leading slash and be fit for an
  // address.
  ownerStep: (step: string) => `${APP_ROUTES.ownerOnboarding}/${step}`,
  // Leads to the review page of the onboarding for any user. `invitationRoutes` chooses between
  // this page and the one in the workspace.
  membershipInvitationReview: (invitationId: Id) => routeHref(APP_ROUTES.membershipInvitationReview, { invitationId }),
};
