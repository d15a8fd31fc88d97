import { z } from 'zod';
import { day, filled, json } from '../core/body';
import { dayIn } from '../core/days';
import { newestFirst } from '../core/lists';
import { invalid, refusal } from '../core/refusal';
import { type Call, get, post } from '../core/route';
import { notifyLeaders, notifyMember } from '../notifications/notify';
import { logActivity } from '../organizations/activities';
import { noteEmployment } from '../organizations/employment';
import { endMembershipOn } from '../organizations/remove';
import type { OrganizationRow } from '../organizations/rows';
import { isWaiting, leaveRequest, memberName } from './records';
import type { ResignationRow } from './rows';

const own = '/employees/resignations/';
const list = '/organizations/:organizationId/resignations/';
const one = `${list}:resignationId/` as const;

/** Refuses days in the past: a mistyped year would end the membership at once. */
function refusePastDays(organization: OrganizationRow, now: string, days: Record<string, string | undefined>): void {
  for (const [field, value] of Object.entries(days)) {
    if (value && value < dayIn(organization.timezone, now)) throw invalid({ [field]: `${value} is over already.` });
  }
}

function requireWaiting({ data }: Pick<Call, 'data'>, row: ResignationRow): void {
  if (row.status !== 'pending') throw refusal(400, `This request was ${row.status} already.`);
  if (isWaiting(data, row)) return;
  const member = data.members.get(row.membership);
  const isLeaving = member?.last_day && !member.ended_at;
  const what = isLeaving ? `is leaving on ${member.last_day}` : 'has left';
  throw refusal(400, `${memberName(data, row.membership)} ${what} already.`);
}

const review = json({ review_note: z.string().trim().optional(), effective_last_day: day.optional() });

/** Notifies the member, with the note. */
function tellMember({ data, now }: Pick<Call, 'data' | 'now'>, row: ResignationRow, body: string): void {
  notifyMember({ data, now }, row.organization, data.members.get(row.membership)?.user ?? 0, {
    type: 'member.leave_reviewed',
    title: `Your request to leave was ${row.status}`,
    body: [body, row.review_note].filter(Boolean).join(' '),
    payload: { route: '/org/leave-organization' },
  });
}

export const resignationRoutes = [
  get(own, { access: 'user' }, ({ data, user }) => {
    const isOwn = ({ membership }: ResignationRow) => data.members.get(membership)?.user === user.id;
    return newestFirst(data.resignations.filter(isOwn)).map((row) => leaveRequest(data, row));
  }),

  post(
    own,
    { access: 'member', body: json({ last_working_day: day, reason: filled, effective_last_day: day }) },
    (call) => {
      const { data, organization, standing, body, now } = call;
      const { membership, isLeader, role } = standing;
      if (isLeader) throw refusal(400, `This is not how the ${role.name} of a business leaves it.`);
      if (membership.last_day) throw refusal(400, `You are leaving on ${membership.last_day} already.`);
      const earlier = data.resignations.find((row) => row.membership === membership.id && row.status === 'pending');
      if (earlier) throw refusal(400, 'You have asked to leave already, and nobody has answered yet.');
      const { last_working_day, effective_last_day } = body;
      refusePastDays(organization, now, { last_working_day, effective_last_day });

      data.resignations.insert({
        ...body,
        organization: organization.id,
        membership: membership.id,
        status: 'pending',
        review_note: '',
        created_at: now,
      });
      noteEmployment(call, membership, 'asked_to_leave');
      notifyLeaders(call, {
        type: 'member.leave_requested',
        title: `${memberName(data, membership.id)} wants to leave`,
        body: `The last working day would be ${last_working_day}.`,
        payload: { route: '/org/manager/organization/resignations' },
      });
    },
  ),

  post(`${own}:ownResignationId/withdraw/`, { access: 'user' }, ({ data, ownResignation: row }) => {
    requireWaiting({ data }, row);
    data.resignations.update(row.id, { status: 'withdrawn' });
  }),

  get(list, { access: 'leader' }, ({ data, organization }) =>
    newestFirst(data.resignations.where('organization', organization.id)).map((row) => leaveRequest(data, row)),
  ),

  post(`${one}approve/`, { access: 'leader', body: review }, (call) => {
    const { data, organization, resignation, body, now, user } = call;
    const { effective_last_day, review_note = '' } = body;
    const last = effective_last_day ?? dayIn(organization.timezone, now);
    const membership = data.members.get(resignation.membership);
    requireWaiting(call, resignation);
    refusePastDays(organization, now, { effective_last_day });
    data.resignations.update(resignation.id, { status: 'approved', review_note, effective_last_day: last });
    if (membership) endMembershipOn(data, membership, effective_last_day, now, user);
    const { name } = organization;
    const news = effective_last_day ? `You belong to ${name} until ${last}.` : `You no longer belong to ${name}.`;
    tellMember(call, resignation, news);
    logActivity(call, 'update', `Let ${memberName(data, resignation.membership)} leave on ${last}`);
  }),

  post(`${one}reject/`, { access: 'leader', body: review }, (call) => {
    const { data, organization, resignation, body } = call;
    requireWaiting(call, resignation);
    data.resignations.update(resignation.id, { status: 'rejected', review_note: body.review_note ?? '' });
    tellMember(call, resignation, `You still belong to ${organization.name}.`);
  }),
];
