import { waitFor } from '@testing-library/react-native';
import { createBackend, openApp, openPage } from '@/testing/open-page';
import { EmployeeJobsScreen } from './employee-jobs-screen';
import { JoinByCodeScreen } from './join-by-code-screen';
import { OrganizationJobsPage } from './organization-jobs-page';
import { OrganizationJoinRequestsPage } from './organization-join-requests-page';

test.each(['/employee/jobs', '/employee/join', '/org/manager/organization/jobs'])(
  '%s redirects to the workspace',
  async (address) => {
    const app = await openApp(address, { as: 'owner' });
    await waitFor(() => expect(app.path()).toBe('/org'));
  },
);

test('a job leads from its draft to an application, an offer and a new member', async () => {
  const backend = createBackend();
  const { jobs, jobApplications, members, users } = backend.data;
  jobs.clear();
  jobApplications.clear();
  const leader = await openPage(OrganizationJobsPage, { as: 'owner', backend });
  await leader.press('New job');
  await leader.press('Save draft');
  await leader.see('Title is required.');
  await leader.press('OK');
  await leader.type('Title', ' Night guard ');
  await leader.doubleTap('Save draft');
  await leader.see('Draft job created.');
  await leader.press('Publish');
  await waitFor(() => expect(jobs.all()).toMatchObject([{ title: 'Night guard', store: null, status: 'published' }]));

  const jobId = jobs.all()[0]?.id;
  const seeker = await openPage(EmployeeJobsScreen, { as: 'newcomer', backend, params: { jobId } });
  await seeker.press('Apply');
  await seeker.see('Night guard | Acme Stores | pending');

  const again = await openPage(OrganizationJobsPage, { as: 'owner', backend });
  await again.press('Applications');
  await again.press('Send offer');
  await again.see('Select a store before sending an offer.');
  await again.press('OK');
  await again.press('Offer store');
  await again.press('Annex');
  await again.press('Send offer');
  await again.see('Applicant can accept the offer.');

  const hired = await openPage(EmployeeJobsScreen, { as: 'newcomer', backend });
  await hired.press('Accept');
  await waitFor(() => expect(hired.path()).toBe('/'));
  const user = users.find(({ email }) => email.startsWith('newcomer'))?.id ?? 0;
  expect(members.where('user', user)).toMatchObject([{ organization: 11, set_up: { required: true } }]);
});

test('a user finds an organization by its code, and a leader approves the request with a store', async () => {
  const backend = createBackend();
  const page = await openPage(JoinByCodeScreen, { as: 'newcomer', backend });
  await page.press('Search');
  await page.see('Enter an invitation code.');
  await page.press('OK');
  await page.type('Code', ' MARINAIMPORTS ');
  await page.press('Search');
  await page.see('Marina Imports');
  await page.press('Request membership');
  await page.see('Membership request submitted. Wait for approval.');
  await page.press('Withdraw');
  await page.see('withdrawn');

  const leader = await openPage(OrganizationJoinRequestsPage, { as: 'owner', backend });
  await leader.see('Message: Ngozi told me of you.');
  await leader.press('Approve');
  await leader.see('Select a store before approving.');
  await leader.press('OK');
  await leader.press('Assign store');
  await leader.press('Annex');
  await leader.press('Approve');
  await leader.see('Member seat created as pending onboarding.');
  await leader.see('No pending join requests.');
});

test('the store chosen for one request is not used for the next', async () => {
  const backend = createBackend();
  const { joinRequests } = backend.data;
  const page = await openPage(OrganizationJoinRequestsPage, { as: 'owner', backend });
  await page.press('Assign store');
  await page.press('Annex');
  joinRequests.insert({ organization: 11, user: 1005, code: 'ACMESTORES', message: 'Me too.', status: 'pending' });
  await page.press('Approve');
  await page.see('Message: Me too.');
  await page.press('Approve');
  await page.see('Select a store before approving.');
});
