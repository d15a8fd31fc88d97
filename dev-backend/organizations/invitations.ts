/*
 * Serves the leading side of an invitation: listing, sending, cancelling and sending again.
 * Sending and sending again share requireInvitable, which throws before anything is written, and
 * both then tell the invited person if they have an account. Expiry is worked out from the stored
 * time whenever it matters, so a row can still say pending after its time is over.
 */
import { z } from 'zod';
import { openMembership } from '../core/access';
import { json } from '../core/body';
import type { Data } from '../core/data';
import { dayMs } from '../core/days';
import { newestFirst } from '../core/lists';
import { invalid, refusal } from '../core/refusal';
import { get, type MemberCall, post } from '../core/route';
import { INVITATIONS, notifyUser } from '../notifications/notify';
import { logActivity } from './activities';
import { requireResponsibilities } from './members';
import { invitationRecord } from './records';
import type { InvitationRow } from './rows';

const lifetimeMs = 14 * dayMs;

/**
 * toISOString writes UTC in a fixed width, so expiry times can be compared with `now` as plain
 * text, provided `now` has the same format.
 */
function expiry(now: string): string {
  return new Date(Date.parse(now) + lifetimeMs).toISOString();
}

/** Shows a pending invitation as expired after its time is over. */
function sentRecord(data: Data, row: InvitationRow, now: string) {
  // Only the shown copy changes, and the stored row stays pending. At the exact moment of expiry
  // it counts as lapsed, which matches the `expires_at > now` check in requireInvitable.
  const lapsed = row.status === 'pending' && row.expires_at <= now;
  return invitationRecord(data, lapsed ? { ...row, status: 'expired' } : row);
}

/**
 * Someone without an account gets no notification. Only the e-mail of the row is read, so a row
 * fetched before an update serves as well.
 */
function notifyInvited(call: MemberCall, row: InvitationRow): void {
  const invited = call.data.users.find((user) => user.email === row.email);
  if (!invited) return;
  notifyUser(call, invited.id, {
    type: 'membership.invited',
    title: 'You are invited',
    body: `${call.organization.name} would like you to join.`,
    payload: { route: INVITATIONS },
  });
}

type Invited = Pick<InvitationRow, 'email' | 'role' | 'stores'>;

/** Checks an invitation before it is sent for the first time or again. */
function requireInvitable({ data, organization, standing, now }: MemberCall, { email, role: roleId, stores }: Invited) {
  // A role that is missing or belongs to another organization fails the same test, and both give
  // the same answer as the owner role.
  const role = data.roles.get(roleId);
  if (role?.organization !== organization.id || role.name === 'owner') {
    throw invalid({ role_id: 'Choose another role.' });
  }
  if (role.name === 'partner' && !standing.isLeader) throw invalid({ role_id: 'Only leaders can invite a partner.' });
  // One unknown or foreign store refuses the whole invitation. An empty list passes.
  if (stores.some((id) => data.stores.get(id)?.organization !== organization.id)) {
    throw invalid({ stores: 'One of these stores does not exist.' });
  }

  const invited = data.users.find((row) => row.email === email);
  if (openMembership(data, invited?.id, organization.id)) throw invalid({ email: 'This person is already a member.' });
  // When an invitation is sent again, its own row is searched too, so one that is still open is
  // refused until it lapses or is cancelled.
  const open = data.invitations.find(
    (row) =>
      row.organization === organization.id && row.email === email && row.status === 'pending' && row.expires_at > now,
  );
  if (open) throw invalid({ email: 'This person already has an open invitation.' });
  return role;
}

export const invitationRoutes = [
  get('/organizations/:organizationId/invitations/', { access: 'organization.members.view' }, (call) => {
    const { data, organization, url, now } = call;
    const status = url.searchParams.get('status');
    // The status filter comes after sentRecord, so a lapsed invitation is found under expired and
    // not under pending.
    return newestFirst(data.invitations.filter((row) => row.organization === organization.id))
      .map((row) => sentRecord(data, row, now))
      .filter((record) => !status || record.status === status);
  }),

  post(
    '/organizations/:organizationId/invitations/',
    {
      access: 'organization.members.manage',
      body: json({
        email: z.email('must be an e-mail address'),
        role_id: z.number(),
        stores: z.array(z.number()),
        note: z.string(),
        responsibility_ids: z.array(z.number()),
      }),
    },
    (call) => {
      const { data, organization, body, user, now } = call;
      // Stored in lower case, because the later comparisons with users and invitations are exact.
      const email = body.email.toLowerCase();
      const role = requireInvitable(call, { email, role: body.role_id, stores: body.stores });
      requireResponsibilities(data, organization.id, body.responsibility_ids);

      // A partner's invitation is stored without stores, whatever the body listed.
      const row = data.invitations.insert({
        organization: organization.id,
        email,
        role: role.id,
        stores: role.name === 'partner' ? [] : body.stores,
        responsibilities: body.responsibility_ids,
        note: body.note,
        status: 'pending',
        created_at: now,
        expires_at: expiry(now),
        invited_by: user.id,
      });
      notifyInvited(call, row);
      logActivity(call, 'create', `Invited ${email}`);
    },
  ),

  post(
    '/organizations/:organizationId/invitations/:invitationId/cancel/',
    { access: 'organization.members.manage' },
    ({ data, invitation, now }) => {
      // This goes by the stored status, so an invitation that has lapsed but still says pending
      // can be cancelled too.
      if (invitation.status !== 'pending') throw refusal(400, 'This invitation was answered already.');
      // Moving the expiry to now closes the invitation by its time as well as by its status.
      data.invitations.update(invitation.id, { status: 'expired', expires_at: now });
    },
  ),

  post(
    '/organizations/:organizationId/invitations/:invitationId/reinvite/',
    { access: 'organization.members.manage' },
    (call) => {
      const { data, invitation, now } = call;
      if (invitation.status === 'accepted') throw refusal(400, 'This invitation was accepted already.');
      // The checks run again on the stored values, since the role, the stores or the person's
      // membership may have changed since the first time.
      requireInvitable(call, invitation);
      // The same row is reused with a fresh creation time, so it moves to the top of the list and
      // gets the full lifetime again.
      data.invitations.update(invitation.id, { status: 'pending', created_at: now, expires_at: expiry(now) });
      notifyInvited(call, invitation);
    },
  ),
];
