/** @jest-environment node */
import { createBackend } from '../backend';
import { dayIn, dayMs } from '../core/days';
import { signedIn } from '../testing';

/**
 * The backend reads the time through this variable, so a test lets days pass by adding to it.
 */
let now = Date.now();
const backend = createBackend({ clock: () => now, variants: 20, sales: 5 });
beforeEach(() => {
  // Set back before the reset, so that the fresh data doesn't start from a time to which the test
  // before had moved.
  now = Date.now();
  backend.reset();
});

const main = 11;
const resignations = `/organizations/${main}/resignations/`;
const exits = `/organizations/${main}/partner-exits/`;
const as = (name: string) => signedIn(backend, name, main);
/**
 * Counts from the moved clock, so the same number gives a later day once a test has let time pass.
 */
const dayAfter = (days: number) => dayIn('Africa/Lagos', now + days * dayMs);
/**
 * Goes from the email to the user and on to the membership in the main organization. It gives 0 if
 * there is none, so a wrong name shows up as a failed expectation.
 */
const membershipOf = (name: string) => {
  const user = backend.data.users.find(({ email }) => email === `${name}@acme.example`)?.id;
  return backend.data.members.find((row) => row.user === user && row.organization === main)?.id ?? 0;
};
/**
 * Reads the row directly, which also works for members whose calls are refused by now.
 */
const statusOf = (name: string) => backend.data.members.get(membershipOf(name))?.status;
const goodbye = (days: number) => ({
  last_working_day: dayAfter(days),
  reason: 'Reason: Other',
  effective_last_day: dayAfter(days),
});

test('a member who resigns works until the day that a leader set', async () => {
  const [cashier, owner] = [as('cashier'), as('owner')];
  const { body: made } = await cashier.call('POST', '/employees/resignations/', goodbye(3));
  // The first request is still open, and a member can have only one at a time.
  const again = await cashier.call('POST', '/employees/resignations/', goodbye(4));
  expect([again.status, again.body.detail]).toEqual([400, expect.stringContaining('asked to leave already')]);
  expect((await as('manager').call('GET', resignations)).status).toBe(403);

  // The leader sets day 5 although the member asked for day 3; the checks of access below follow
  // the leader's day.
  const review = { effective_last_day: dayAfter(5), review_note: 'Thank you.' };
  const approve = `${resignations}${made.id}/approve/`;
  // The same approval sent twice by the same leader is answered alike, so a repeated click does no
  // harm.
  for (const _ of [1, 2]) expect((await owner.call('POST', approve, review)).status).toBe(204);
  // Another leader who answers later, in either way, is told that the request is settled.
  for (const other of [approve, `${resignations}${made.id}/reject/`])
    expect((await as('partner').call('POST', other, {})).body.detail).toMatch(/approved already/);
  // Refused for another reason than before: no request is open now, but the last day is set.
  expect((await cashier.call('POST', '/employees/resignations/', goodbye(4))).body.detail).toMatch(/are leaving on/);
  const { results } = (await cashier.call('GET', '/notifications/')).body;
  expect(results[0]).toMatchObject({ body: expect.stringMatching(/Thank you\.$/) });

  // The last day is still a working day: five days on the cashier gets in, and one day later no
  // longer.
  now += 5 * dayMs;
  expect((await cashier.call('GET', `/organizations/${main}/`)).status).toBe(200);
  now += dayMs;
  expect((await cashier.call('GET', `/organizations/${main}/`)).status).toBe(403);
  expect(statusOf('cashier')).toBe('inactive');
});

test('a last day that a leader has set leaves nothing to answer, and is worked on', async () => {
  const { body: made } = await as('cashier').call('POST', '/employees/resignations/', goodbye(20));
  const member = `/organizations/${main}/members/${membershipOf('cashier')}/`;
  // The last day is today, and it is set through the member's page, not by answering the request.
  const today = { effective_last_day: dayAfter(0) };
  expect((await as('owner').call('POST', `${member}remove/`, today)).status).toBe(204);
  for (const answer of ['approve', 'reject']) {
    // Both answers are refused, because the day that was set has settled the matter.
    const { status, body } = await as('owner').call('POST', `${resignations}${made.id}/${answer}/`, {});
    expect([status, body.detail]).toEqual([400, expect.stringContaining(`leaving on ${dayAfter(0)} already`)]);
  }
  const { body: listed } = await as('owner').call('GET', resignations);
  // The request ends as closed, neither approved nor rejected.
  expect(listed[0]).toMatchObject({ id: made.id, status: 'closed' });
  // Access lasts through the last day, unlike after the DELETE that follows, which ends it at
  // once.
  expect((await as('cashier').call('GET', `/organizations/${main}/`)).status).toBe(200);
  expect((await as('owner').call('DELETE', member)).status).toBe(204);
  expect((await as('cashier').call('GET', `/organizations/${main}/`)).status).toBe(403);
});

test('without a day the membership ends at once, and a day that is over is a slip of the pen', async () => {
  const { body: made } = await as('cashier').call('POST', '/employees/resignations/', goodbye(30));
  const approve = (body: object) => as('partner').call('POST', `${resignations}${made.id}/approve/`, body);
  // The refusal must leave the request open, or the approval in the next line could not succeed.
  expect((await approve({ effective_last_day: dayAfter(-300) })).status).toBe(400);
  // The day that the member proposed, 30 days ahead, is not used in place of the missing one.
  expect((await approve({})).status).toBe(204);
  expect(statusOf('cashier')).toBe('inactive');
});

test('a request that was withdrawn, or whose member was removed, waits for nobody', async () => {
  const [cashier, manager, owner] = [as('cashier'), as('manager'), as('owner')];
  const [first, second] = [
    (await cashier.call('POST', '/employees/resignations/', goodbye(3))).body,
    (await manager.call('POST', '/employees/resignations/', goodbye(3))).body,
  ];
  // The manager gets 404 for the cashier's request, as if it did not exist, because this route
  // finds only the user's own.
  expect((await manager.call('POST', `/employees/resignations/${first.id}/withdraw/`)).status).toBe(404);
  expect((await cashier.call('POST', `/employees/resignations/${first.id}/withdraw/`)).status).toBe(204);
  // The manager's request is never withdrawn; removing the member is what ends it.
  await owner.call('DELETE', `/organizations/${main}/members/${membershipOf('manager')}/`);
  const { body } = await owner.call('GET', resignations);
  const pending = body.filter(({ status }: { status: string }) => status === 'pending');
  // The one still waiting is part of the fresh data and neither of the two made here.
  expect(pending.map(({ member_name }: { member_name: string }) => member_name)).toEqual(['Bisi Ogunleye']);
  for (const { id } of [first, second])
    expect((await owner.call('POST', `${resignations}${id}/approve/`, {})).status).toBe(400);
});

const leave = { action: 'leave', reason: 'Partner leave request' };
/**
 * Needs the member's id from the data, which is why the tables below hold functions: they are
 * called inside the test, after the reset.
 */
const remove = (name: string) => ({ action: 'remove', member_id: membershipOf(name) });

// All three are refused with 400 for the kind of request and not for a missing right.
test.each([
  ['the owner', 'owner', () => leave],
  ['somebody who removes themselves', 'partner', () => remove('partner')],
  ['an employee who should be removed outright', 'owner', () => remove('cashier')],
])('a partner’s exit is not for %s', async (_, who, body) => {
  expect((await as(who).call('POST', exits, body())).status).toBe(400);
});

/**
 * One attempt to answer a request, with the status it should get.
 */
type Step = [who: string, what: 'accept' | 'decline' | 'cancel', status: number];
/**
 * The steps of a case run in order against a single request, so a later one can show that an
 * earlier one settled it. The last value says whether the partner has left at the end. In the
 * cancelled leave, for example, the owner's acceptance fails only because the partner cancelled
 * just before.
 */
const cases: [string, asking: string, () => object, Step[], left: boolean][] = [
  ['a leave is accepted by another leader', 'partner', () => leave, [['copartner', 'accept', 204]], true],
  ['a partner can’t accept their own request', 'partner', () => leave, [['partner', 'accept', 400]], false],
  [
    'only the partner who asked can cancel a leave',
    'partner',
    () => leave,
    [
      ['copartner', 'cancel', 400],
      ['partner', 'cancel', 204],
      ['owner', 'accept', 400],
    ],
    false,
  ],
  [
    'a removal is accepted by that partner alone',
    'owner',
    () => remove('partner'),
    [
      ['owner', 'accept', 400],
      ['copartner', 'accept', 400],
      ['copartner', 'decline', 400],
      ['partner', 'accept', 204],
    ],
    true,
  ],
  [
    'a removal that was declined is over',
    'owner',
    () => remove('partner'),
    [
      ['partner', 'decline', 204],
      ['partner', 'accept', 400],
    ],
    false,
  ],
];
test.each(cases)('%s', async (_, asking, body, steps, left) => {
  const { body: made } = await as(asking).call('POST', exits, body());
  // As long as a request is open, a second one about the same partner is refused, even if another
  // leader makes it and it is a removal instead of a leave.
  expect((await as('copartner').call('POST', exits, remove('partner'))).status).toBe(400);
  // Person and action are compared along with the status, so that a failure names the step.
  for (const [who, what, status] of steps)
    expect([who, what, (await as(who).call('POST', `${exits}${made.id}/${what}/`)).status]).toEqual([
      who,
      what,
      status,
    ]);
  // Checks both directions: partners who should stay must not have become inactive either.
  expect(statusOf('partner') === 'inactive').toBe(left);
});

test('after thirty days a request has lapsed, and a new one can be made', async () => {
  const { body: made } = await as('partner').call('POST', exits, leave);
  // Exactly thirty days is already too late, not just the day after.
  now += 30 * dayMs;
  for (const answer of ['accept', 'decline']) {
    const { status, body } = await as('owner').call('POST', `${exits}${made.id}/${answer}/`);
    expect([status, body.detail]).toEqual([400, expect.stringMatching(/lapsed|expired/)]);
  }
  // A lapsed request changes nothing about the membership, and it doesn't stand in the way of a
  // new one.
  expect(statusOf('partner')).toBe('active');
  expect((await as('partner').call('POST', exits, leave)).status).toBe(201);
});
