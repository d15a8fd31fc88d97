/*
 * Describes writes about people in an organization: tasks, jobs, invitations, roles, changes to
 * members, and leaving. Helpers do the shared work: membershipOf turns the first part of an email
 * into a membership id, memberPage opens that person's page, giveTask and emptyRole put a row in
 * place to act on, and beginInvitation walks the first step of a form used by two entries. Button
 * labels often contain the title or name of such a row, so the text in a helper and in the entries
 * that use it must stay the same.
 */
import { fireEvent, screen } from '@testing-library/react-native';
import { OrganizationInvitationsPage } from '@/organizations/invitations/invitations-page';
import { OrganizationProfile } from '@/organizations/profile/organization-profile';
import { OrganizationJobsPage } from '@/workforce/hiring/organization-jobs-page';
import { LeaveOrganizationPage } from '@/workforce/leaving/leave-organization-page';
import { OrganizationResignationsPage } from '@/workforce/leaving/organization-resignations-page';
import { MemberDetailsPage } from '@/workforce/member/member-page';
import { MyTasksScreen } from '@/workforce/tasks/my-tasks-screen';
import { OrganizationTeamWorkPage } from '@/workforce/tasks/team-work-page';
import type { Backend } from '../../dev-backend/backend';
import { dayMs } from '../../dev-backend/core/days';
import type { Write } from './play';

type Data = Backend['data'];

/**
 * The organization that memberships are looked up in and that new tasks and roles are given to.
 */
const ACME = 11;

/**
 * Goes from email to user to membership, and checks the organization because one user may be a
 * member of several. Gives 0 when the person or the membership is not found.
 */
function membershipOf({ users, members }: Data, person: string) {
  const user = users.find(({ email }) => email === `${person}@acme.example`);
  return members.find((row) => row.user === user?.id && row.organization === ACME)?.id ?? 0;
}

const memberPage = (person: string): Pick<Write, 'page' | 'params'> => ({
  page: MemberDetailsPage,
  // The page wants the id of the profile, not of the membership, so this takes one more step from
  // the membership to its profile. The id is undefined if there is no profile.
  params: (data) => ({
    memberId: data.memberProfiles.find(({ membership }) => membership === membershipOf(data, person))?.id,
    source: 'organization',
  }),
});

/** To the step before, and not by the header, which leaves the page. */
const back = async () => {
  // Several buttons may be called Back. The last one on the screen is the one inside the form,
  // while the header's comes earlier.
  const button = screen.getAllByRole('button', { name: 'Back' }).at(-1);
  if (button) await fireEvent.press(button);
};

/** As far as the choice of what the new employee is to do. */
const beginInvitation: NonNullable<Write['enter']> = async ({ type, press }) => {
  await press('Invite member');
  await type('Email address', 'ada@example.com');
  await press('Access role');
  await press(/^Employee/);
  // The list of stores stays open after a choice and needs Close before Next, unlike the role,
  // where one press is enough.
  await press('Assigned stores');
  await press('Main');
  await press('Close');
  await press('Next');
};

/**
 * Inserts the task straight into the table, so that entries about an existing task need not create
 * one through the page. The title Sweep is repeated in their button labels and in tasksThat.
 */
const giveTask = (data: Data, status: 'assigned' | 'completed' = 'assigned') =>
  data.tasks.insert({
    organization: ACME,
    membership: membershipOf(data, 'cashier'),
    store: null,
    title: 'Sweep',
    description: '',
    status,
    created_at: new Date().toISOString(),
  });

/**
 * Returns a done function for one status. A task that moves from assigned to in_progress raises
 * the count for in_progress by one.
 */
const tasksThat =
  (wanted: string) =>
  ({ tasks }: Data) =>
    tasks.filter(({ title, status }) => title === 'Sweep' && status === wanted).length;

/** The page of roles, at one that nobody holds. */
const emptyRole: Pick<Write, 'as' | 'page' | 'prepare' | 'enter'> = {
  as: 'owner',
  page: OrganizationProfile,
  // The role starts without permissions, so the count of permissions begins at 0. It is stored in
  // small letters, while the button pressed below shows it with a capital.
  prepare: ({ roles }) =>
    roles.insert({ organization: ACME, name: 'night clerk', permissions: [], locked: false, is_seeded: false }),
  enter: async ({ openTab, press }) => {
    await openTab('roles');
    await press('Night clerk');
  },
};

/**
 * Worked out once, when the module loads: 20 days ahead, cut to the first ten characters of the
 * ISO text, which is the date in UTC without the time.
 */
const soon = new Date(Date.now() + 20 * dayMs).toISOString().slice(0, 10);

export const staff: Write[] = [
  {
    name: 'a task',
    as: 'owner',
    page: OrganizationTeamWorkPage,
    enter: async ({ type, press }) => {
      await press('Select member');
      await press('Samuel Adeyemi');
      await type('Title', 'Wash the window');
    },
    press: ['Assign'],
    call: /^POST .*\/tasks\/$/,
    // Counts just the title typed above; the other task, Sweep, is left out.
    done: ({ tasks }) => tasks.filter(({ title }) => title === 'Wash the window').length,
    record: { in: 'tasks', corrected: { description: 'With soap' }, other: { Title: 'Sweep' } },
  },
  {
    name: 'a task is begun',
    as: 'cashier',
    page: MyTasksScreen,
    prepare: (data) => giveTask(data),
    press: ['Start Sweep'],
    call: /^POST .*\/start\/$/,
    done: tasksThat('in_progress'),
    isChange: true,
  },
  {
    name: 'a task is cancelled',
    as: 'owner',
    page: OrganizationTeamWorkPage,
    prepare: (data) => giveTask(data),
    press: ['Cancel Sweep'],
    call: /^POST .*\/cancel\/$/,
    done: tasksThat('cancelled'),
    isChange: true,
  },
  {
    name: 'a task is approved',
    as: 'owner',
    page: OrganizationTeamWorkPage,
    // Approval needs a task that is already done, so this one is inserted as completed and the
    // steps in between are left out.
    prepare: (data) => giveTask(data, 'completed'),
    press: ['Approve Sweep'],
    call: /^POST .*\/approve\/$/,
    done: tasksThat('approved'),
    isChange: true,
  },
  {
    name: 'a job',
    as: 'owner',
    page: OrganizationJobsPage,
    enter: async ({ press, type }) => {
      await press('New job');
      await type('Title', 'Night guard');
    },
    press: ['Save draft'],
    call: /^POST .*\/jobs\/$/,
    done: ({ jobs }) => jobs.filter(({ title }) => title === 'Night guard').length,
    record: { in: 'jobs', corrected: { description: 'With a dog' }, other: { Title: 'Driver' } },
  },
  {
    name: 'an invitation',
    as: 'owner',
    page: OrganizationInvitationsPage,
    // Goes from the first step through the responsibilities to the review, where Send Invitation
    // is.
    enter: async (page) => {
      await beginInvitation(page);
      const { press } = page;
      await press('Open the till');
      await press('Next');
    },
    press: ['Send Invitation'],
    call: /^POST .*\/invitations\/$/,
    done: ({ invitations }) => invitations.all().length,
    record: {
      in: 'invitations',
      corrected: { stores: [102] },
      other: async ({ press, type }) => {
        // Two steps back lead from the review to the email address. The words name the steps being
        // left, and their values are not used. Two presses on Next then return to the review.
        for (const _ of ['review', 'responsibilities']) await back();
        await type('Email address', 'obi@example.com');
        await press('Next');
        await press('Next');
      },
    },
  },
  {
    name: 'a responsibility',
    as: 'owner',
    page: OrganizationInvitationsPage,
    // Stays on the step of responsibilities: what is written here is the new responsibility, not
    // the invitation, which is never sent.
    enter: async (page) => {
      await beginInvitation(page);
      const { type, press } = page;
      await press('Add custom responsibility');
      await type('Name', 'Feed the cat');
    },
    press: ['Add responsibility'],
    call: /^POST .*\/responsibilities\/$/,
    done: ({ responsibilities }) => responsibilities.all().length,
    record: { in: 'responsibilities', corrected: { description: 'Twice a day' }, other: { Name: 'Feed the dog' } },
  },
  {
    name: 'an invitation is taken back',
    as: 'owner',
    page: OrganizationInvitationsPage,
    // Leaves the invitations to one address, so that the button Cancel invitation does not stand
    // for somebody else's.
    prepare: ({ invitations }) => invitations.removeWhere(({ email }) => email !== 'invited@acme.example'),
    press: ['Cancel invitation'],
    call: /^POST .*\/cancel\/$/,
    // Cancelling is seen as the status expired, not as a missing row.
    done: ({ invitations }) => invitations.filter(({ status }) => status === 'expired').length,
    isChange: true,
  },
  {
    name: 'an invitation is sent again',
    as: 'owner',
    page: OrganizationInvitationsPage,
    // The button Expired 1 below contains the number of expired invitations. Other rows must go
    // first, or the label would show another number and the press would find nothing.
    prepare: ({ invitations }) => {
      invitations.removeWhere(({ email }) => email !== 'invited@acme.example');
      for (const { id } of invitations.all()) invitations.update(id, { status: 'expired' });
    },
    enter: ({ press }) => press('Expired 1'),
    press: ['Re-invite'],
    call: /^POST .*\/reinvite\/$/,
    // Sending again makes the expired invitation pending, so this goes from 0 to 1 for the single
    // row that prepare leaves.
    done: ({ invitations }) => invitations.filter(({ status }) => status === 'pending').length,
    isChange: true,
  },
  {
    name: 'a role',
    as: 'owner',
    page: OrganizationProfile,
    enter: async ({ openTab, type, press }) => {
      await openTab('roles');
      await press('New role');
      await type('Enter role name', 'night clerk');
    },
    press: ['Create'],
    call: /^POST .*\/roles\/$/,
    done: ({ roles }) => roles.all().length,
    record: { in: 'roles', corrected: { permissions: ['sale.create'] }, other: { 'Enter role name': 'day clerk' } },
  },
  {
    ...emptyRole,
    name: 'what a role may do',
    // This enter replaces the one from the spread, so it calls the shared steps itself to open the
    // role before pressing anything on it. The optional call is there because the type allows
    // enter to be missing.
    enter: async (page) => {
      await emptyRole.enter?.(page);
      await page.press('Make sales');
    },
    press: ['Save permissions'],
    call: /^PUT .*\/permissions\/$/,
    // Reads the first role of this name and counts its permissions, which go up from 0 once Make
    // sales is saved.
    done: ({ roles }) => roles.find(({ name }) => name === 'night clerk')?.permissions.length ?? 0,
    isChange: true,
  },
  {
    ...emptyRole,
    name: 'a role gets another name',
    enter: async (page) => {
      await emptyRole.enter?.(page);
      await page.press('Rename');
      await page.type('Enter new role name', 'day clerk');
    },
    press: ['Save'],
    call: /^PATCH .*\/roles\/\d+\/$/,
    // Counts the new name, so the role made by prepare is not counted until it has been renamed.
    done: ({ roles }) => roles.filter(({ name }) => name === 'day clerk').length,
    isChange: true,
  },
  {
    ...emptyRole,
    name: 'a role is deleted',
    press: ['Delete', 'Delete'],
    call: /^DELETE .*\/roles\/\d+\/$/,
    // Negated so that deleting raises the number. Roles whose organization is not above 0 are left
    // out.
    done: ({ roles }) => -roles.filter(({ organization }) => organization > 0).length,
    isChange: true,
  },
  {
    name: 'a member is suspended',
    as: 'owner',
    ...memberPage('cashier'),
    press: ['Suspend member', 'Suspend'],
    call: /^POST .*\/suspend\/$/,
    done: ({ members }) => members.filter(({ status }) => status === 'suspended').length,
    isChange: true,
  },
  {
    name: 'a member gets another role',
    as: 'owner',
    ...memberPage('storekeeper'),
    enter: async ({ press }) => {
      await press('Change role');
      await press(/^Role,/);
      await press('Employee');
    },
    press: ['Update'],
    call: /^POST .*\/change-role\/$/,
    // Follows the member's role id to the role and compares its name. The result is 1 or 0, so a
    // member who is an employee already would show no change.
    done: (data) => {
      const role = data.roles.get(data.members.get(membershipOf(data, 'storekeeper'))?.role);
      return role?.name === 'employee' ? 1 : 0;
    },
    isChange: true,
  },
  {
    name: 'a member works in another store too',
    as: 'owner',
    ...memberPage('storekeeper'),
    enter: async ({ press }) => {
      await press('Assign new stores');
      await press(/^Assign stores,/);
      await press('Main');
      await press('Close');
    },
    press: ['Save'],
    call: /^POST .*\/transfer\/$/,
    // Each store a member works in is a row of its own, so one more store means one more row.
    done: (data) => data.storeMembers.where('membership', membershipOf(data, 'storekeeper')).length,
    isChange: true,
  },
  {
    name: 'a member gets a duty',
    as: 'owner',
    ...memberPage('storekeeper'),
    enter: async ({ press }) => {
      await press('Edit responsibilities');
      await press('Open the till');
    },
    press: ['Save'],
    call: /^PUT .*\/responsibilities\/$/,
    // Counts the duties of the member, so Open the till must not be among them beforehand, or the
    // press would not add one.
    done: (data) => data.members.get(membershipOf(data, 'storekeeper'))?.responsibilities.length ?? 0,
    isChange: true,
  },
  {
    name: 'a member is removed',
    as: 'owner',
    ...memberPage('cashier'),
    enter: ({ press }) => press('Remove from organization'),
    press: ['Remove now'],
    call: /^DELETE .*\/members\/\d+\/$/,
    // Looks at active members, so it works whether the row is removed or only gets another status.
    // With 8 active members it goes from -8 to -7.
    done: ({ members }) => -members.filter(({ status }) => status === 'active').length,
    isChange: true,
  },
  {
    name: 'a partner’s removal is asked for',
    as: 'owner',
    ...memberPage('partner'),
    press: ['Request partner removal', 'Request removal'],
    call: /^POST .*\/partner-exits\/$/,
    done: ({ partnerExits }) => partnerExits.all().length,
  },
  {
    name: 'a member asks to leave',
    as: 'cashier',
    page: LeaveOrganizationPage,
    // The reason is picked from a list and then explained, and the date must lie ahead, which is
    // why it is computed and not written out.
    enter: async ({ type, press }) => {
      await press('Reason for leaving');
      await press('Other');
      await type('Detailed explanation', 'New job');
      await type('Last working date', soon);
    },
    press: ['Submit Request'],
    call: /^POST .*\/resignations\/$/,
    done: ({ resignations }) => resignations.all().length,
    isChange: true,
  },
  {
    name: 'a partner asks to leave',
    as: 'partner',
    page: LeaveOrganizationPage,
    press: ['Request exit'],
    call: /^POST .*\/partner-exits\/$/,
    done: ({ partnerExits }) => partnerExits.all().length,
    isChange: true,
  },
  {
    name: 'a leader lets somebody go',
    as: 'owner',
    page: OrganizationResignationsPage,
    press: ['Approve Bisi Ogunleye'],
    call: /^POST .*\/approve\/$/,
    // Relies on a resignation by this member waiting in the data, as nothing here prepares one.
    done: ({ resignations }) => resignations.filter(({ status }) => status === 'approved').length,
    isChange: true,
  },
  {
    name: 'a partner may go',
    as: 'owner',
    page: OrganizationResignationsPage,
    press: [/^Accept Partner leave request/],
    call: /^POST .*\/accept\/$/,
    // The label is matched by its beginning only, so what follows it may vary. The request must
    // already be in the data.
    done: ({ partnerExits }) => partnerExits.filter(({ status }) => status === 'accepted').length,
    isChange: true,
  },
];
