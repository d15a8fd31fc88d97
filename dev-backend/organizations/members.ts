import { z } from 'zod';
import { grants } from '../core/access';
import { filled, json } from '../core/body';
import type { Data } from '../core/data';
import { newestFirst } from '../core/lists';
import { denied, invalid, refusal } from '../core/refusal';
import { created, del, get, type MemberCall, post, put } from '../core/route';
import { salesOf, salesStats } from '../sales/figures';
import { saleRecord } from '../sales/records';
import { person } from '../users/person';
import { logActivity } from './activities';
import { activityRecord, memberRecord, responsibilityRecord } from './records';
import { endMembership } from './remove';
import type { MembershipRow } from './rows';

/** Only leaders decide about leaders, and nobody about the owner. */
function requireSay(call: Pick<MemberCall, 'data' | 'standing'>, membership: MembershipRow) {
  const role = call.data.roles.get(membership.role)?.name;
  if (role === 'owner' || (role === 'partner' && !call.standing.isLeader)) throw denied();
}

export function requireResponsibilities(data: Data, organization: number, ids: number[]): void {
  if (ids.some((id) => data.responsibilities.get(id)?.organization !== organization)) {
    throw invalid({ responsibility_ids: 'One of these responsibilities does not exist.' });
  }
}

export const memberRoutes = [
  get(
    '/organizations/:organizationId/members/',
    { access: 'organization.members.view' },
    ({ data, organization, url }) => {
      const past = url.searchParams.get('status') === 'past';
      return data.members
        .filter((row) => row.organization === organization.id && (row.status === 'inactive') === past)
        .map((row) => memberRecord(data, row));
    },
  ),

  get('/organizations/:organizationId/members/:memberProfileId/profile/', { access: 'member' }, (call) => {
    const { data, organization, standing, memberProfile, user, now } = call;
    const membership = data.members.get(memberProfile.membership);
    if (!membership) throw refusal(404, 'Not found.');
    if (membership.user !== user.id && !grants(standing, 'organization.members.view')) throw denied();
    const sales = salesOf(data, standing.stores).filter((sale) => sale.sold_by === membership.user);
    const { sales_week: _, ...stats } = salesStats(data, sales, organization, now);
    return {
      ...memberRecord(data, membership),
      stats,
      recent_sales: sales.slice(0, 5).map((sale) => saleRecord(data, sale)),
      recent_activities: newestFirst(
        data.activities.filter((row) => row.organization === organization.id && row.user === membership.user),
      )
        .slice(0, 5)
        .map((row) => activityRecord(data, row)),
    };
  }),

  put(
    '/organizations/:organizationId/members/:memberId/responsibilities/',
    { access: 'organization.members.manage', body: json({ responsibility_ids: z.array(z.number()) }) },
    (call) => {
      const { data, organization, member: membership, body } = call;
      requireResponsibilities(data, organization.id, body.responsibility_ids);
      data.members.update(membership.id, { responsibilities: body.responsibility_ids });
      return memberRecord(data, membership);
    },
  ),

  del('/organizations/:organizationId/members/:memberId/', { access: 'organization.members.manage' }, (call) => {
    const { data, member: membership, now, user } = call;
    requireSay(call, membership);
    if (membership.user === user.id) throw refusal(400, 'You can’t remove yourself.');
    endMembership(data, membership, now);
    logActivity(call, 'delete', `Removed ${person(data, membership.user)?.full_name} from the organization`);
  }),

  get('/organizations/:organizationId/responsibilities/', { access: 'member' }, ({ data, organization }) =>
    data.responsibilities.filter((row) => row.organization === organization.id).map(responsibilityRecord),
  ),

  post(
    '/organizations/:organizationId/responsibilities/',
    { access: 'organization.members.manage', body: json({ name: filled, description: z.string().optional() }) },
    ({ data, organization, body }) => {
      const values = { description: '', ...body, organization: organization.id };
      return created(responsibilityRecord(data.responsibilities.insert(values)));
    },
  ),
];
