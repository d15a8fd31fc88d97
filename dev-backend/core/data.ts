import type { CommissionRow, ReferralProfileRow, SubscriptionRow } from '../affiliate/rows';
import type { ExpenseCategoryRow, ExpenseRow, ExpenseVendorRow } from '../expenses/rows';
import type { StoredFile } from '../media/files';
import type { NotificationPreferencesRow, NotificationRow, PushTokenRow } from '../notifications/rows';
import type {
  ActivityRow,
  InvitationRow,
  MembershipRow,
  OrganizationRow,
  ReceiptTemplateRow,
  ResponsibilityRow,
  RoleRow,
  StoreMemberRow,
} from '../organizations/rows';
import type { ProductRow, StockRow, VariantRow } from '../products/rows';
import type { CustomerRow, SaleRow } from '../sales/rows';
import type { StoreRow } from '../stores/rows';
import type { AppSettingsRow, SessionRow, UserRow } from '../users/rows';
import { type Collection, createCollection, type Row } from './collection';

/** Everything the backend knows. The first ids lie so far apart that collections don't share any. */
export function createCollections() {
  return {
    organizations: createCollection<OrganizationRow>(11),
    stores: createCollection<StoreRow>(101),
    users: createCollection<UserRow>(1_001),
    members: createCollection<MembershipRow>(2_001),
    storeMembers: createCollection<StoreMemberRow>(3_001),
    roles: createCollection<RoleRow>(4_001),
    responsibilities: createCollection<ResponsibilityRow>(5_001),
    invitations: createCollection<InvitationRow>(6_001),
    receiptTemplates: createCollection<ReceiptTemplateRow>(7_001),
    sessions: createCollection<SessionRow>(8_001),
    appSettings: createCollection<AppSettingsRow>(9_001),
    notificationPreferences: createCollection<NotificationPreferencesRow>(10_001),
    pushTokens: createCollection<PushTokenRow>(11_001),
    referralProfiles: createCollection<ReferralProfileRow>(12_001),
    subscriptions: createCollection<SubscriptionRow>(13_001),
    commissions: createCollection<CommissionRow>(14_001),
    customers: createCollection<CustomerRow>(15_001),
    expenseCategories: createCollection<ExpenseCategoryRow>(16_001),
    expenseVendors: createCollection<ExpenseVendorRow>(17_001),
    expenses: createCollection<ExpenseRow>(18_001),
    products: createCollection<ProductRow>(20_001),
    variants: createCollection<VariantRow>(30_001),
    stock: createCollection<StockRow>(50_001),
    notifications: createCollection<NotificationRow>(100_001),
    activities: createCollection<ActivityRow>(200_001),
    sales: createCollection<SaleRow>(300_001),
  };
}

export type Collections = ReturnType<typeof createCollections>;

/** The collections, and the files that were uploaded, by media name. */
export type Data = Collections & { files: Map<string, StoredFile> };

export function createData(): Data {
  return { ...createCollections(), files: new Map() };
}

export function collectionsOf(data: Data): [name: string, collection: Collection<Row>][] {
  const { files: _, ...collections } = data;
  return Object.entries(collections) as unknown as [string, Collection<Row>][];
}
