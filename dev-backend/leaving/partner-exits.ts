import { z } from 'zod';
import { filled, jsonOf } from '../core/body';
import { newestFirst } from '../core/lists';
import { refusal } from '../core/refusal';
import { type Call, get, post } from '../core/route';
import { notifyLeaders, notifyMember } from '../notifications/notify';
import { logActivity } from '../organizations/activities';
import { endMembershipOn } from '../organizations/remove';
import { person } from '../users/person';
import { isWaiting, memberName, partnerExit } from './records';

const list = '/organizations/:organizationId/partner-exits/';
const one = `${list}:partnerExitId/` as const;

const request = z.discriminatedUnion('action', [
  z.strictObject({ action: z.literal('leave'), reason: filled }),
  z.strictObject({ action: z.literal('remove'), member_id: z.number() }),
]);

type Answering = Pick<Call<typeof one, unknown, 'leader'>, 'data' | 'now' | 'user' | 'partnerExit'>;

/** A request to leave is answered by another leader, a request to remove a partner by that partner. */
function requireAnswerable({ data, user, partnerExit: row }: Answering): void {
  if (row.status !== 'pending') throw refusal(400, `This request was ${row.status} already.`);
  if (!isWaiting(data, row)) throw refusal(400, `${memberName(data, row.membership)} has left already.`);
  const isAbout = data.members.get(row.membership)?.user === user.id;
  if (row.action === 'remove' && !isAbout && row.requested_by !== user.id) {
    throw refusal(400, `Only ${memberName(data, row.membership)} can answer this request.`);
  }
}

/** Notifies the leader who made the request. */
function notifyRequester(call: Answering, title: string): void {
  const { data, partnerExit: row, user } = call;
  if (row.requested_by === user.id) return;
  const route = row.action === 'leave' ? '/org/leave-organization' : '/org/manager/organization/resignations';
  const body = `${person(data, user.id)?.full_name} has ${row.status} your request.`;
  const message = { type: 'member.exit_reviewed', title, body, payload: { route } };
  notifyMember(call, row.organization, row.requested_by, message);
}

export const partnerExitRoutes = [
  get(list, { access: 'leader' }, ({ data, organization }) =>
    newestFirst(data.partnerExits.where('organization', organization.id)).map((row) => partnerExit(data, row)),
  ),

  post(list, { access: 'leader', body: jsonOf(request) }, (call) => {
    const { data, organization, standing, user, body, now } = call;
    const membership = body.action === 'leave' ? standing.membership : data.members.get(body.member_id);
    const isHere = membership?.organization === organization.id && membership.status !== 'inactive';
    if (!isHere || data.roles.get(membership.role)?.name !== 'partner') {
      throw refusal(400, 'Only a partner leaves a business like this.');
    }
    if (body.action === 'remove' && membership.user === user.id) throw refusal(400, 'You can’t remove yourself.');
    const name = memberName(data, membership.id);
    const earlier = data.partnerExits.find((row) => row.membership === membership.id && row.status === 'pending');
    if (earlier) {
      throw refusal(400, `There is a request about ${name} already. It is under Leave Requests until it is answered.`);
    }

    data.partnerExits.insert({
      organization: organization.id,
      membership: membership.id,
      action: body.action,
      requested_by: user.id,
      reason: body.action === 'leave' ? body.reason : '',
      status: 'pending',
      created_at: now,
    });
    const message = {
      type: 'member.exit_requested',
      body: 'It is under Leave Requests.',
      payload: { route: '/org/manager/organization/resignations' },
    };
    if (body.action === 'leave') notifyLeaders(call, { ...message, title: `${name} wants to leave the partnership` });
    else {
      const asking = memberName(data, standing.membership.id);
      const title = `${asking} asks you to leave the partnership`;
      notifyMember(call, organization.id, membership.user, { ...message, title });
    }
  }),

  post(`${one}accept/`, { access: 'leader' }, (call) => {
    const { data, organization, partnerExit: row, user, now } = call;
    if (row.requested_by === user.id) throw refusal(400, 'The other side has to accept what you asked for.');
    requireAnswerable(call);
    data.partnerExits.update(row.id, { status: 'accepted' });
    const membership = data.members.get(row.membership);
    if (membership) endMembershipOn(data, membership, undefined, now, user);
    const name = memberName(data, row.membership);
    notifyRequester(call, `${name} is no longer a partner of ${organization.name}`);
    logActivity(call, 'delete', `Agreed that ${name} leaves the partnership`);
  }),

  post(`${one}decline/`, { access: 'leader' }, (call) => {
    const { data, organization, partnerExit: row } = call;
    requireAnswerable(call);
    data.partnerExits.update(row.id, { status: 'declined' });
    notifyRequester(call, `${memberName(data, row.membership)} remains a partner of ${organization.name}`);
  }),

  post(`${one}cancel/`, { access: 'leader' }, (call) => {
    const { data, partnerExit: row, user } = call;
    if (row.requested_by !== user.id) throw refusal(400, 'Only the leader who made this request can cancel it.');
    requireAnswerable(call);
    data.partnerExits.update(row.id, { status: 'cancelled' });
  }),
];
