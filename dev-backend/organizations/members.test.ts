/** @jest-environment node */
import { createBackend } from '../backend';
import { signedIn } from '../testing';

/**
 * The clock reads this variable on each call, so a test moves time by assigning to it.
 */
let now = Date.parse('2026-05-09T12:00:00Z');
const backend = createBackend({ clock: () => now });
const { data } = backend;
const acme = 11;
const [main, annex] = [101, 102];

// The time is put back along with the data, or a test would start at the moment where an earlier
// one stopped.
beforeEach(() => {
  now = Date.parse('2026-05-09T12:00:00Z');
  backend.reset();
});

/**
 * Finds the membership by the first part of the e-mail address, within this organization only.
 */
function membershipOf(name: string) {
  const user = data.users.find(({ email }) => email === `${name}@acme.example`);
  const membership = data.members.find((row) => row.user === user?.id && row.organization === acme);
  if (!membership) throw new Error(`${name} is no member`);
  return membership;
}

/**
 * With a body the request is a POST to the action. Without one it is a DELETE to the member
 * itself, and no action is added to the path.
 */
const asks = (who: string, whom: string, action: string, body?: object) =>
  signedIn(backend, who).call(
    body ? 'POST' : 'DELETE',
    `/organizations/${acme}/members/${membershipOf(whom).id}/${action && `${action}/`}`,
    body,
  );

const toEmployee = { role_name: 'employee' };
/**
 * The day after the date on the test clock.
 */
const tomorrow = { effective_last_day: '2026-05-10' };

// The columns are who acts, on whom, the action, its body and the expected reason. An undefined
// body stands for the DELETE request.
test.each<[string, string, string, object | undefined, string]>([
  ['manager', 'partner', 'suspend', {}, 'Only the owner and the partners decide about a partner.'],
  ['partner', 'owner', 'suspend', {}, 'Nobody decides about the owner.'],
  ['manager', 'manager', 'suspend', {}, 'You can’t change your own membership.'],
  ['owner', 'former', 'suspend', {}, 'This person is no longer a member.'],
  ['owner', 'suspended', 'suspend', {}, 'This member is suspended already.'],
  ['owner', 'cashier', 'unsuspend', {}, 'This member is not suspended.'],
  ['owner', 'partner', 'change-role', toEmployee, 'A partner keeps their role.'],
  ['owner', 'cashier', 'change-role', { role_name: 'partner' }, 'Nobody becomes partner by a change of role.'],
  ['owner', 'former', 'change-role', toEmployee, 'This person is no longer a member.'],
  ['owner', 'partner', 'transfer', { store_ids: [main] }, 'A partner works in every store.'],
  ['manager', 'cashier', 'transfer', { store_ids: [] }, 'Choose at least one store.'],
  ['manager', 'cashier', 'transfer', { store_ids: [main, annex] }, 'An employee works in exactly one store.'],
  ['manager', 'cashier', 'transfer', { store_ids: [201] }, 'One of these stores does not exist.'],
  ['owner', 'partner', 'remove', tomorrow, 'A partner can’t be removed without their consent. Send them a request.'],
  ['owner', 'partner', '', undefined, 'A partner can’t be removed without their consent. Send them a request.'],
  ['manager', 'cashier', 'remove', tomorrow, 'You do not have permission to do this.'],
  ['manager', 'cashier', '', undefined, 'You do not have permission to do this.'],
  ['owner', 'cashier', 'remove', { effective_last_day: '2026-05-08' }, 'The last day is over already.'],
  ['cashier', 'storekeeper', 'suspend', {}, 'You do not have permission to do this.'],
])('%s and %s: %s %j is refused', async (who, whom, action, body, reason) => {
  // Kept as text, because a row object could change along with the data and would then equal
  // itself. Store assignments are included, so a refused transfer is covered too.
  const before = JSON.stringify([membershipOf(whom), data.storeMembers.all()]);
  const { status, body: refusal } = await asks(who, whom, action, body);
  expect([400, 403]).toContain(status);
  // The reason may stand in `detail` or under a field name, so both places are searched.
  expect([refusal.detail, ...Object.values(refusal).flat()]).toContain(reason);
  expect(JSON.stringify([membershipOf(whom), data.storeMembers.all()])).toBe(before);
});

test('what happens to somebody is kept, and a last day ends it by itself', async () => {
  // Fetched once and checked again after the requests, which works only as long as updates change
  // the row object in place.
  const cashier = membershipOf('cashier');
  const owner = signedIn(backend, 'owner');
  const path = `/organizations/${acme}/members/${cashier.id}/`;
  const steps: [string, object][] = [
    ['change-role', { role_name: 'admin' }],
    ['transfer', { store_ids: [main, annex] }],
    // The same again changes nothing and notifies nobody.
    ['transfer', { store_ids: [annex, main] }],
    ['suspend', {}],
    ['remove', tomorrow],
    ['unsuspend', {}],
  ];
  for (const [action, body] of steps) {
    // One second between the steps gives each event its own time, so newest first has one definite
    // order.
    now += 1000;
    expect((await owner.call('POST', `${path}${action}/`, body)).status).toBe(204);
  }
  // The last day was set during the suspension, so lifting it leads to resigning and not to
  // active.
  expect(cashier).toMatchObject({ status: 'resigning', last_day: '2026-05-10' });

  // The last day is over at 23:00 UTC, which is midnight one hour ahead of UTC. One minute earlier
  // the member is still resigning.
  now = Date.parse('2026-05-10T22:59:00Z');
  await owner.call('GET', path);
  expect(cashier.status).toBe('resigning');
  now = Date.parse('2026-05-10T23:00:00Z');
  // No request removes the member here. Asking for the events at the later time is enough to find
  // the membership ended.
  const { body: events } = await owner.call('GET', `${path}employment-events/`);
  // Six steps leave five events, since the repeated transfer adds none. With joined at the start
  // and left at the end, that makes seven.
  expect(events.map(({ event_type }: { event_type: string }) => event_type)).toEqual([
    'left',
    'restored',
    'last_day_set',
    'suspended',
    'stores_changed',
    'role_changed',
    'joined',
  ]);
  // Nobody caused this event, so its actor name is undefined and JSON leaves it out.
  expect(events[0]).not.toHaveProperty('actor_name');
  // Counted from the newest, index 5 is the change of role.
  expect(events[5]).toMatchObject({ from_role: 'employee', to_role: 'admin', actor_name: 'Adaeze Okafor' });
  expect(cashier.status).toBe('inactive');
  expect(data.storeMembers.where('membership', cashier.id)).toEqual([]);
});
