/*
 * Lists the members of an organization, shows their profile and performance, and carries out
 * decisions about them. A change of role or stores, a suspension and its end all pass a guard that
 * throws, then write, then note an employment event and an activity, so a refused call leaves
 * nothing behind. Removals leave the write to endMembershipOn. Sales figures cover only the stores
 * in the caller's standing, so two callers can see different numbers for the same member.
 */
import { z } from 'zod';
import type { MemberPerformance } from '@/records/employment';
import { sessionsThisMonth } from '../attendance/sessions';
import { grants } from '../core/access';
import { day, filled, json } from '../core/body';
import type { Data } from '../core/data';
import { dayIn } from '../core/days';
import { denied, invalid, refusal } from '../core/refusal';
import { created, del, get, type MemberCall, post, put } from '../core/route';
import { notifyMember } from '../notifications/notify';
import { salesOf, salesStats } from '../sales/figures';
import { taskCounts } from '../tasks/records';
import { person } from '../users/person';
import { logActivity } from './activities';
import { employmentEvents, noteEmployment } from './employment';
import { latestWork, memberRecord, responsibilitiesOf } from './records';
import { endMembershipOn } from './remove';
import type { MembershipRow } from './rows';

type DecisionCall = Pick<MemberCall, 'data' | 'standing' | 'user'>;

/**
 * A former member's role may have been deleted, and the name is then empty instead of an error.
 */
const roleOf = (data: Data, membership: MembershipRow) => data.roles.get(membership.role)?.name ?? '';

/** Nobody may change the owner, themselves or a former member, and only leaders may change a partner. */
function requireMayChange({ data, standing, user }: DecisionCall, membership: MembershipRow): void {
  // The order decides which reason is given: an owner who acts on their own membership hears that
  // they can't change it, not that nobody decides about the owner.
  const role = roleOf(data, membership);
  if (membership.user === user.id) throw refusal(400, 'You can’t change your own membership.');
  if (role === 'owner') throw refusal(403, 'Nobody decides about the owner.');
  if (role === 'partner' && !standing.isLeader) {
    throw refusal(403, 'Only the owner and the partners decide about a partner.');
  }
  if (membership.status === 'inactive') throw refusal(400, 'This person is no longer a member.');
}

/** Refuses with `reason` if the member is a partner. */
function requireEmployee(call: DecisionCall, membership: MembershipRow, reason: string): void {
  // The general rules come first, so a caller who isn't a leader gets their refusal about a
  // partner and not `reason`.
  requireMayChange(call, membership);
  if (roleOf(call.data, membership) === 'partner') throw refusal(400, reason);
}

const removalNeedsConsent = 'A partner can’t be removed without their consent. Send them a request.';

const nameOf = (data: Data, membership: MembershipRow) => person(data, membership.user)?.full_name;

/** Changes the stores of a member and keeps the assignments that stay. */
function setStores(data: Data, membership: MembershipRow, stores: number[]): boolean {
  // Compares the wanted stores with the present ones and returns whether anything changed. With
  // stores 101 and 102 present and 102 and 103 wanted, 101 is removed, 103 is inserted and the row
  // for 102 keeps its id. The order of the wanted stores doesn't matter.
  const before = data.storeMembers.filter((row) => row.membership === membership.id);
  const left = before.filter((row) => !stores.includes(row.store));
  // Both differences are worked out before the first write, so removals can't affect what is
  // inserted.
  const joined = stores.filter((store) => !before.some((row) => row.store === store));
  for (const { id } of left) data.storeMembers.remove(id);
  for (const store of joined) data.storeMembers.insert({ store, membership: membership.id });
  return left.length + joined.length > 0;
}

/**
 * One unknown or foreign id refuses the whole list, while an empty list passes. Sending an
 * invitation uses this check too.
 */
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
      // Only the exact value `past` asks for former members. Any other value, or none, gives
      // everyone whose status isn't inactive, including suspended and resigning members.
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
    // Members may see their own profile without the grant.
    if (membership.user !== user.id && !grants(standing, 'organization.members.view')) throw denied();
    // Sales name the user who sold, not the membership, so the comparison uses the user id.
    const sales = salesOf(data, standing.stores).filter((sale) => sale.sold_by === membership.user);
    return {
      ...memberRecord(data, membership),
      stats: salesStats(data, sales, organization, now),
      ...latestWork(data, sales, (row) => row.organization === organization.id && row.user === membership.user),
    };
  }),

  put(
    '/organizations/:organizationId/members/:memberId/responsibilities/',
    { access: 'organization.members.manage', body: json({ responsibility_ids: z.array(z.number()) }) },
    (call) => {
      const { data, organization, member: membership, body } = call;
      // requireMayChange isn't called here, so responsibilities can also be set for the owner, a
      // partner or the caller.
      if (membership.status === 'inactive') throw refusal(400, 'This person is no longer a member.');
      requireResponsibilities(data, organization.id, body.responsibility_ids);
      // Replaces the whole list, so ids that are left out are dropped and an empty list clears it.
      data.members.update(membership.id, { responsibilities: body.responsibility_ids });
    },
  ),

  post(
    '/organizations/:organizationId/members/:memberId/change-role/',
    { access: 'organization.members.manage', body: json({ role_name: filled }) },
    (call) => {
      const { data, organization, member: membership, body } = call;
      requireEmployee(call, membership, 'A partner keeps their role.');
      const role = data.roles.find((row) => row.organization === organization.id && row.name === body.role_name);
      if (!role) throw invalid({ role_name: 'There is no such role.' });
      // These two names are refused even though both roles can exist in the organization.
      if (role.name === 'owner' || role.name === 'partner') {
        throw invalid({ role_name: `Nobody becomes ${role.name} by a change of role.` });
      }
      // Read before the update, because the update changes the row and the old name could no
      // longer be found through it.
      const from_role = roleOf(data, membership);
      // Giving the same role again succeeds quietly, without an event or an activity.
      if (from_role === role.name) return;
      data.members.update(membership.id, { role: role.id });
      noteEmployment(call, membership, 'role_changed', { from_role, to_role: role.name });
      logActivity(call, 'update', `Gave ${nameOf(data, membership)} the role ${role.name}`);
    },
  ),

  post(
    '/organizations/:organizationId/members/:memberId/transfer/',
    { access: 'organization.members.manage', body: json({ store_ids: z.array(z.number()).min(1) }) },
    (call) => {
      const { data, organization, member: membership, body } = call;
      requireEmployee(call, membership, 'A partner works in every store.');
      if (body.store_ids.some((id) => data.stores.get(id)?.organization !== organization.id)) {
        throw invalid({ store_ids: 'One of these stores does not exist.' });
      }
      // The same stores in another order, such as 102 and 101 after 101 and 102, change nothing,
      // so no event or activity is added.
      if (!setStores(data, membership, body.store_ids)) return;
      noteEmployment(call, membership, 'stores_changed');
      logActivity(call, 'update', `Changed the stores of ${nameOf(data, membership)}`);
    },
  ),

  post(
    '/organizations/:organizationId/members/:memberId/suspend/',
    { access: 'organization.members.manage', body: json({}) },
    (call) => {
      const { data, member: membership } = call;
      requireMayChange(call, membership);
      if (membership.status === 'suspended') throw refusal(400, 'This member is suspended already.');
      // Only the status is written. A last day stays on the row, and unsuspend relies on it.
      data.members.update(membership.id, { status: 'suspended' });
      noteEmployment(call, membership, 'suspended');
      logActivity(call, 'update', `Suspended ${nameOf(data, membership)}`);
    },
  ),

  post(
    '/organizations/:organizationId/members/:memberId/unsuspend/',
    { access: 'organization.members.manage', body: json({}) },
    (call) => {
      const { data, member: membership } = call;
      requireMayChange(call, membership);
      if (membership.status !== 'suspended') throw refusal(400, 'This member is not suspended.');
      // The earlier status isn't stored, so it is derived: a member with a last day goes back to
      // resigning, others to active.
      data.members.update(membership.id, { status: membership.last_day ? 'resigning' : 'active' });
      noteEmployment(call, membership, 'restored');
      logActivity(call, 'update', `Let ${nameOf(data, membership)} work again`);
    },
  ),

  post(
    '/organizations/:organizationId/members/:memberId/remove/',
    { access: 'leader', body: json({ effective_last_day: day }) },
    (call) => {
      const { data, organization, member: membership, body, now, user } = call;
      requireEmployee(call, membership, removalNeedsConsent);
      // Days are compared as text in year-month-day order, against today in the organization's
      // time zone. If today is 2026-05-09, then 2026-05-08 is refused and 2026-05-09 is still
      // accepted.
      if (body.effective_last_day < dayIn(organization.timezone, now)) {
        throw invalid({ effective_last_day: 'The last day is over already.' });
      }
      endMembershipOn(data, membership, body.effective_last_day, now, user);
      // Reached only after the last day is recorded, so a refused removal notifies nobody.
      notifyMember(call, organization.id, membership.user, {
        type: 'member.removed',
        title: `You are leaving ${organization.name}`,
        body: `You belong to ${organization.name} until ${body.effective_last_day}.`,
        payload: { route: '/org/leave-organization' },
      });
      logActivity(call, 'update', `Set the last day of ${nameOf(data, membership)}`);
    },
  ),

  del('/organizations/:organizationId/members/:memberId/', { access: 'leader' }, (call) => {
    const { data, member: membership, now, user } = call;
    requireEmployee(call, membership, removalNeedsConsent);
    // Without a last day the membership ends at once instead of on a later date.
    endMembershipOn(data, membership, undefined, now, user);
    logActivity(call, 'delete', `Removed ${nameOf(data, membership)} from the organization`);
  }),

  get('/organizations/:organizationId/members/:memberId/performance/', { access: 'member' }, (call) => {
    const { data, organization, member: membership, standing, user, now } = call;
    // One shared store is enough: a caller with stores 101 and 102 is a colleague of a member in
    // 102.
    const isColleague = data.storeMembers
      .where('membership', membership.id)
      .some(({ store }) => standing.stores.includes(store));
    // Three ways in: it is the caller's own membership, the caller may view members, or the caller
    // manages stores and shares one with the member. Managing stores alone isn't enough.
    const maySee =
      membership.user === user.id ||
      grants(standing, 'organization.members.view') ||
      (grants(standing, 'store.manage') && isColleague);
    if (!maySee) throw denied();
    const sales = salesOf(data, standing.stores).filter((sale) => sale.sold_by === membership.user);
    // Tasks and attendance are looked up by membership id, whereas the sales above go by user id.
    const { completed, open } = taskCounts(data, membership.id);
    return {
      status: membership.status,
      sales_month: salesStats(data, sales, organization, now).sales_month,
      attendance_sessions_month: sessionsThisMonth(data, membership.id, now),
      tasks_completed: completed,
      tasks_open: open,
    } satisfies MemberPerformance;
  }),

  get(
    '/organizations/:organizationId/members/:memberId/employment-events/',
    { access: 'organization.members.manage' },
    ({ data, member: membership }) => employmentEvents(data, membership),
  ),

  get('/employees/responsibilities/', { access: 'member' }, ({ data, standing }) =>
    responsibilitiesOf(data, standing.membership),
  ),

  get('/organizations/:organizationId/responsibilities/', { access: 'member' }, ({ data, organization }) =>
    data.responsibilities.filter((row) => row.organization === organization.id),
  ),

  post(
    '/organizations/:organizationId/responsibilities/',
    { access: 'organization.members.manage', body: json({ name: filled, description: z.string().optional() }) },
    ({ data, organization, body }) => {
      // The organization comes last so that it wins over the body, while the description is only a
      // default that the body may replace.
      const values = { description: '', ...body, organization: organization.id };
      return created(data.responsibilities.insert(values));
    },
  ),
];
