import { appendToFormData } from '@/core/formats/form-data';
import { api } from '@/core/requests/api';
import { toPage } from '@/core/requests/paging';
import { pathSegment } from '@/core/requests/path-segment';
import type { ActivityEntry } from '@/records/activity';
import type { InvitationRequest, MembershipInvitation } from '@/records/invitation';
import type { OwnerCompletePayload } from '@/records/onboarding';
import type {
  Organization,
  OrganizationApprovals,
  OrganizationMember,
  OrganizationRole,
  OrganizationSettings,
  PermissionCatalogGroup,
  Responsibility,
  SlugAvailability,
} from '@/records/organization';
import type { PaginatedPage } from '@/records/page';
import type { ReceiptTemplate } from '@/records/receipt-template';
import type { Sale } from '@/records/sale';
import type { DashboardSummary, StoreRecord } from '@/records/store';

type Id = number | string;
type Query = Record<string, Id | null | undefined>;

/** An id that is no id is refused before anything is sent. */
const at = async (orgId: Id, ...rest: Id[]) =>
  `/organizations/${[orgId, ...rest].map((part) => pathSegment(part)).join('/')}/`;

async function readPage<Item>(path: Promise<string>, page: number, params: Query): Promise<PaginatedPage<Item>> {
  return { ...toPage<Item>(await api.get(await path, { params })), page };
}

async function readList<Item>(path: Promise<string>, params?: Query): Promise<Item[]> {
  return toPage<Item>(await api.get(await path, { params })).results;
}

async function checkSlugAvailability(slug?: string | null, excludedOrgId?: Id | null): Promise<SlugAvailability> {
  const wanted = (slug ?? '').trim().toLowerCase();
  if (!wanted) return { available: true };
  const params = [
    ['slug', wanted],
    ['exclude_org_id', String(excludedOrgId ?? '')],
  ] as [string, string][];
  const reply = await api.get<{ is_unique?: boolean } | null>('/organizations/verify-slug/', { params });
  if (reply?.is_unique) return { available: true };
  return { available: false, suggestedSlug: `${wanted}-${100 + Math.floor(Math.random() * 900)}` };
}

type Deletion = { confirmation?: string; reauthToken?: string | null };

export const orgApi = {
  list: () => api.get<Organization[]>('/organizations/'),
  checkSlugAvailability,
  get: async (orgId: Id) => api.get<Organization>(await at(orgId)),
  profile: async (orgId: Id) => api.get<Organization>(await at(orgId, 'profile')),
  approvals: async (orgId: Id) => api.get<OrganizationApprovals>(await at(orgId, 'approvals')),
  settings: async (orgId: Id) => api.get<OrganizationSettings>(await at(orgId, 'settings')),
  updateSettings: async (orgId: Id, changes: Partial<OrganizationSettings>) =>
    api.patch<OrganizationSettings>(await at(orgId, 'settings'), changes),
  create: (organization: Partial<Organization>) =>
    api.post<Organization>('/organizations/', appendToFormData(organization)),
  completeOwnerOnboarding: (payload: OwnerCompletePayload) =>
    api.post<{ organization: { id: number }; store: { id: number } }>(
      '/onboarding/owner/complete/',
      appendToFormData(payload),
    ),
  update: async (orgId: Id, fields: Partial<Organization>) =>
    api.patch<Organization>(await at(orgId), appendToFormData(fields)),
  delete: async (orgId: Id, { confirmation, reauthToken }: Deletion = {}) => {
    const headers = {
      ...(confirmation && { 'X-Org-Delete-Confirmation': confirmation }),
      ...(reauthToken && { 'X-Destructive-Confirmation': reauthToken }),
    };
    return api.delete(await at(orgId), { headers });
  },
  stores: async (orgId: Id) => api.get<StoreRecord[]>(await at(orgId, 'stores')),

  members: async (orgId: Id, params?: Query) => api.get<OrganizationMember[]>(await at(orgId, 'members'), { params }),
  memberProfile: async (orgId: Id, memberId: Id) =>
    api.get<OrganizationMember>(await at(orgId, 'members', memberId, 'profile')),
  deleteMember: async (orgId: Id, memberId: Id) => api.delete(await at(orgId, 'members', memberId)),
  replaceMemberResponsibilities: async (orgId: Id, membershipId: Id, responsibility_ids: number[]) =>
    api.put(await at(orgId, 'members', membershipId, 'responsibilities'), { responsibility_ids }),
  responsibilities: async (orgId: Id) => api.get<Responsibility[]>(await at(orgId, 'responsibilities')),
  createResponsibility: async (orgId: Id, responsibility: Omit<Responsibility, 'id'>) =>
    api.post<Responsibility>(await at(orgId, 'responsibilities'), responsibility),

  invitations: (orgId: Id, status?: string) =>
    readList<MembershipInvitation>(at(orgId, 'invitations'), { status: status || null }),
  createInvitation: async (orgId: Id, invitation: InvitationRequest) =>
    api.post<MembershipInvitation>(await at(orgId, 'invitations'), invitation),
  cancelInvitation: async (orgId: Id, invitationId: Id) =>
    api.post(await at(orgId, 'invitations', invitationId, 'cancel')),
  reinviteInvitation: async (orgId: Id, invitationId: Id) =>
    api.post(await at(orgId, 'invitations', invitationId, 'reinvite')),

  roles: async (orgId: Id) => api.get<OrganizationRole[]>(await at(orgId, 'roles')),
  roleCatalog: async (orgId: Id) => api.get<PermissionCatalogGroup[]>(await at(orgId, 'roles', 'catalog')),
  createRole: async (orgId: Id, role: { name: string }) => api.post<OrganizationRole>(await at(orgId, 'roles'), role),
  updateRole: async (orgId: Id, roleId: Id, changes: { name: string }) =>
    api.patch<OrganizationRole>(await at(orgId, 'roles', roleId), changes),
  deleteRole: async (orgId: Id, roleId: Id) => api.delete(await at(orgId, 'roles', roleId)),
  setRolePermissions: async (orgId: Id, roleId: Id, permissions: string[]) =>
    api.put(await at(orgId, 'roles', roleId, 'permissions'), { permissions }),

  activities: (orgId: Id, page = 1, limit?: number) =>
    readPage<ActivityEntry>(at(orgId, 'activities'), page, { page, limit: limit || null }),
  userActivities: (orgId: Id, user: Id, page = 1, limit?: number) =>
    readPage<ActivityEntry>(at(orgId, 'activities'), page, { page, limit: limit || null, user }),
  sales: (orgId: Id, page = 1, limit?: number) =>
    readPage<Sale>(at(orgId, 'sales'), page, { page, limit: limit || null }),
  userSales: (orgId: Id, user: Id, page = 1, limit?: number) =>
    readPage<Sale>(at(orgId, 'sales'), page, { page, limit: limit || null, user }),
  salesByDateRange: (orgId: Id, start_date?: string, end_date?: string, page = 1, limit?: number) =>
    readPage<Sale>(at(orgId, 'sales'), page, {
      start_date: start_date || null,
      end_date: end_date || null,
      page,
      limit: limit || null,
    }),
  dashboard: async (orgId: Id, start_date: string, end_date: string) =>
    api.get<DashboardSummary>(await at(orgId, 'dashboard'), { params: { start_date, end_date } }),
  lowStockProducts: async (orgId: Id, page = 1, limit?: number) =>
    api.get(await at(orgId, 'low-stock'), { params: { page, limit: limit || null } }),
  closeReport: async (orgId: Id, date: string) =>
    api.get(await at(orgId, 'sales', 'close-report'), { params: { date } }),

  receiptTemplates: (orgId: Id) => readList<ReceiptTemplate>(at(orgId, 'receipt-templates')),
  createReceiptTemplate: async (orgId: Id, template: Partial<ReceiptTemplate>) =>
    api.post<ReceiptTemplate>(await at(orgId, 'receipt-templates'), template),
  updateReceiptTemplate: async (orgId: Id, templateId: Id, changes: Partial<ReceiptTemplate>) =>
    api.patch<ReceiptTemplate>(await at(orgId, 'receipt-templates', templateId), changes),
  deleteReceiptTemplate: async (orgId: Id, templateId: Id) =>
    api.delete(await at(orgId, 'receipt-templates', templateId)),
};
