import type { Href } from 'expo-router';

/**
 * The addresses of pages that several features open. A feature's own pages are in its folder. Group segments such as
 * "(app)" are only there where the router needs them.
 */
export const APP_ROUTES = {
  appIndex: '/',
  guestOnboarding: '/welcome',
  signIn: '/sign-in',
  signUp: '/sign-up',
  resetPassword: '/reset-password',
  onboardingPath: '/onboarding',
  onboardingHelp: '/onboarding/help',
  onboardingAccount: '/onboarding/account',
  onboardingInvitations: '/onboarding/invitations',
  ownerOnboarding: '/onboarding/owner',
  ownerOnboardingReady: '/onboarding/owner/org-ready',
  affiliateOnboarding: '/onboarding/affiliate',
  affiliateOnboardingProfile: '/onboarding/affiliate/profile',
  membershipInvitations: '/(app)/(root)/onboarding/membership/invitations',
  membershipInvitationReview: '/(app)/(root)/onboarding/membership/invitations/review',
  membershipWelcome: '/(app)/(root)/onboarding/membership/invitations/welcome',
  membershipProfileComplete: '/(app)/(root)/onboarding/membership/invitations/profile',
  workspaceHome: '/(app)/(root)/org/(tabs)',
  orgProfile: '/org/profile',
  orgStore: '/org/store',
  orgPos: '/org/pos',
  orgPosProduct: '/org/pos/[productId]',
  orgCart: '/org/cart',
  orgNotifications: '/org/notifications',
  orgInvitations: '/org/invitations',
  orgInvitationReview: '/org/invitations/review',
  orgScanner: '/org/scanner',
  orgAppSettings: '/org/app-settings',
  orgUnlock: '/org/unlock',
  orgSupport: '/org/support',
  orgSupportRequest: '/org/support/[requestId]',
  orgLeaveOrganization: '/org/leave-organization',
  orgLeaveOrganizationSubmitted: '/org/leave-organization-submitted',
  orgMyTasks: '/org/my-tasks',
  orgPolicy: '/org/policy/[slug]',
  orgCustomers: '/org/customers',
  orgCustomerDetail: '/org/customers/[customerId]',
  orgHistorySales: '/org/history/sales',
  orgHistorySalesList: '/org/history/sales/list',
  orgHistorySalesDetail: '/org/history/sales/[saleId]',
  orgHistoryActivities: '/org/history/activities',
  orgWallet: '/org/wallet',
  orgWalletSettings: '/org/wallet/settings',
  orgWalletTransactions: '/org/wallet/transactions',
  orgWalletTransactionDetail: '/org/wallet/transactions/[id]',
  orgWalletWithdrawals: '/org/wallet/withdrawals',
  orgWalletWithdrawalRequest: '/org/wallet/withdrawals/request',
  orgWalletBankAccounts: '/org/wallet/bank-accounts',
  orgWalletBankAccountAdd: '/org/wallet/bank-accounts/add',
  orgWalletBankAccountDetail: '/org/wallet/bank-accounts/[id]',
  orgAffiliate: '/org/affiliate',
  affiliateProfile: '/org/affiliate/profile',
  orgAffiliateNetwork: '/org/affiliate/network',
  orgAffiliateEarnings: '/org/affiliate/earnings',
  orgAffiliateCommission: '/org/affiliate/commissions/[id]',
  orgAffiliateInsights: '/org/affiliate/insights',
  orgAffiliateAchievements: '/org/affiliate/achievements',
  orgAffiliateCampaign: '/org/affiliate/campaign',
  orgAffiliateShare: '/org/affiliate/share',
  orgAffiliateAi: '/org/affiliate/ai',
  orgManagerAi: '/org/manager/ai',
  orgManagerInsights: '/org/manager/insights',
  orgManagerStore: '/org/manager/store',
  orgManagerStoreDetail: '/org/manager/store/[id]',
  orgManagerStoreForm: '/org/manager/store/form',
  orgManagerStoreAttendance: '/org/manager/store/attendance',
  orgManagerOrganization: '/org/manager/organization',
  orgManagerOrganizationForm: '/org/manager/organization/form',
  orgManagerOrganizationApprovals: '/org/manager/organization/approvals',
  orgManagerOrganizationInvitations: '/org/manager/organization/invitations',
  orgManagerOrganizationJobs: '/org/manager/organization/jobs',
  orgManagerOrganizationJoinRequests: '/org/manager/organization/join-requests',
  orgManagerOrganizationResignations: '/org/manager/organization/resignations',
  orgManagerOrganizationTeamWork: '/org/manager/organization/team-work',
  orgManagerOrganizationReceiptTemplates: '/org/manager/organization/receipt-templates',
  orgManagerMember: '/org/manager/member/[memberId]',
  orgManagerExpenses: '/org/manager/expenses',
  orgManagerExpenseDetail: '/org/manager/expenses/[expenseId]',
  orgManagerExpenseForm: '/org/manager/expenses/form',
  orgManagerExpenseRecord: '/org/manager/expenses/record',
  orgManagerExpenseList: '/org/manager/expenses/list',
  orgManagerExpenseCategories: '/org/manager/expenses/categories',
  orgManagerExpenseVendors: '/org/manager/expenses/vendors',
  orgManagerExpenseBudgets: '/org/manager/expenses/budgets',
  orgManagerExpenseRecurring: '/org/manager/expenses/recurring',
  orgManagerProductDetail: '/org/manager/product/[productId]',
  orgManagerVariantDetail: '/org/manager/product/variant/[variantId]',
  orgManagerProductForm: '/org/manager/product/form',
  orgManagerProductVariants: '/org/manager/product/form/variants',
  orgManagerProductImport: '/org/manager/product/import',
  orgManagerSuppliers: '/org/manager/suppliers',
  orgManagerSupplierDetail: '/org/manager/suppliers/[orgId]',
  orgManagerSupplierSearch: '/org/manager/suppliers/search',
  orgManagerSupplierProfile: '/org/manager/suppliers/profile',
  orgManagerSupplierCustomers: '/org/manager/suppliers/customers',
  orgManagerSupplierCatalog: '/org/manager/suppliers/catalog',
  orgManagerSupplierCatalogBrowse: '/org/manager/suppliers/catalog-browse',
  orgManagerSupplierOrders: '/org/manager/suppliers/orders',
  orgManagerSupplierOrderDetail: '/org/manager/suppliers/orders/[poId]',
  orgManagerSupplierMessages: '/org/manager/suppliers/messages',
  orgManagerSupplierMessageThread: '/org/manager/suppliers/messages/[threadId]',
  employeeHome: '/(app)/(root)/employee/(tabs)',
  employeeAttendance: '/employee/attendance',
  employeeTasks: '/employee/tasks',
  employeeJobs: '/employee/jobs',
  employeeJoin: '/employee/join',
  employeeResign: '/employee/resign',
} as const;

type RouteParam = string | number | boolean | null | undefined;
export type RouteParams = Record<string, RouteParam>;

type Pathname = Extract<Href, { pathname: string }>['pathname'];
/** A page without parameters. */
export type AppPage = Exclude<Pathname, `${string}[${string}`>;

/** The names of the parameters in an address: "saleId" in "/sales/[saleId]". */
type InAddress<Page> = Page extends `${string}[${infer Name}]${infer Rest}` ? Name | InAddress<Rest> : never;
type ParamsOf<Page> = [InAddress<Page>] extends [never]
  ? [params?: RouteParams]
  : [params: RouteParams & Record<InAddress<Page>, string | number>];

/** The address of a page with its parameters. Parameters without a value are left out. */
export function routeHref<Page extends string>(
  pathname: Page extends Pathname ? Page : 'a page of src/app',
  ...[params]: ParamsOf<Page>
): Href {
  const given = Object.entries(params ?? {}).filter(
    ([, value]) => value !== null && value !== undefined && value !== '',
  );
  if (!given.length) return pathname as Href;
  return { pathname, params: Object.fromEntries(given.map(([name, value]) => [name, String(value)])) } as Href;
}

export const membershipInvitationsHref = (context?: 'no-active-membership' | 'removed') =>
  routeHref(APP_ROUTES.membershipInvitations, { context });
