/*
 * Lets an applicant read jobs, apply for one and answer offers. The route decides the top of the
 * page: a job id shows that job with its form, an organization id shows its published jobs with
 * links to each, and without either only the user's offers and applications remain. The job and
 * the lists have separate queries, which are joined for refreshing. `Job` and `Offer` get their
 * buttons from `useHiringButtons`, which takes a name, the call to make, and the messages and next
 * step that go with it.
 */
import { useLocalSearchParams, useRouter } from 'expo-router';
import { useState } from 'react';
import { View } from 'react-native';
import { Text } from 'react-native-paper';
import { routeId } from '@/core/requests/path-segment';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { employeeRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppButton } from '@/design/buttons/button';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { AppSurface } from '@/design/cards/surface';
import { AppScrollScreen } from '@/design/page/screen';
import { TextInput } from '@/forms/text-input';
import { InsteadOfData } from '@/pages/instead-of-data';
import { Page, pullToRefresh, refreshOf } from '@/pages/page';
import type { JobOffer, JobPosting } from '@/records/hiring';
import { hiringApi } from './api';
import { HiringList, JobTexts, joinTexts, styles } from './hiring-list';
import { useApplications, useHiringButtons, useJob, useOffers, usePublishedJobs } from './queries';

/** A job, or the jobs of an organization, and below them the user's offers and applications. */
export function EmployeeJobsScreen() {
  const params = useLocalSearchParams();
  const jobId = routeId(params.jobId);
  // A job id wins. If the route has both ids, the organization's id becomes 0 and its list stays
  // away.
  const orgId = jobId ? 0 : routeId(params.orgId);
  // This hook and the next are called even without an id, because React needs the same hooks in
  // the same order on each render.
  const job = useJob(jobId);
  const jobs = usePublishedJobs(orgId);
  const offers = useOffers();
  const applications = useApplications();
  // A query whose id is missing is left out, so pulling down doesn't ask for a job or an
  // organization that the route didn't name.
  const refresh = refreshOf([offers, applications, ...(jobId ? [job] : []), ...(orgId ? [jobs] : [])]);
  return (
    <Page title="Jobs & offers" refresh={refresh}>
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        {jobId && !job.data ? <InsteadOfData query={job} /> : null}
        {job.data ? <Job key={jobId} {...job.data} /> : null}
        {orgId && !jobs.data ? <InsteadOfData query={jobs} /> : null}
        {jobs.data?.map((posting) => (
          <AppSurface key={posting.id} gap={8}>
            <JobTexts title={posting.title} facts={posting.store_name || 'Any store'} />
            <ViewJob jobId={posting.id} mode="outlined" />
          </AppSurface>
        ))}
        <HiringList
          title="My offers"
          list={offers}
          empty={{
            title: 'No offers yet',
            description: 'Offers from organizations will appear here.',
            icon: 'briefcase-outline',
          }}
          row={(offer) => <Offer {...offer} />}
        />
        <HiringList
          title="My applications"
          list={applications}
          empty={{
            title: 'No applications yet',
            description: 'Applications you submit will appear here.',
            icon: 'file-document-outline',
          }}
          row={({ job_title, organization_name, status }) => (
            <Text variant="bodyMedium">{joinTexts(job_title, organization_name, status)}</Text>
          )}
        />
      </AppScrollScreen>
    </Page>
  );
}

/**
 * Only the id travels in the route, so the page that opens loads the job itself.
 */
export function ViewJob({ jobId, mode }: { jobId: number; mode: 'outlined' | 'tonal' }) {
  return (
    <AppButton mode={mode} onPress={() => goTo(employeeRoutes.jobs({ jobId }))}>
      View & apply
    </AppButton>
  );
}

/**
 * The page sets the job's id as the key, so another job mounts a new form and a message typed for
 * the previous one doesn't carry over.
 */
function Job(job: JobPosting) {
  const { id, title, organization_name, store_name, description, salary_text, responsibilities } = job;
  const [message, setMessage] = useState('');
  // `isSending` locks the message field during a call, so the text on the screen stays the one
  // being sent.
  const { button, isSending } = useHiringButtons();
  // The text is trimmed only for the call, and the field keeps what was typed. A message isn't
  // required: one made of spaces is sent as an empty text.
  const apply = button('apply', () => hiringApi.apply(id, message.trim()), {
    done: { title: 'Jobs', message: 'Application submitted.' },
    failed: { title: 'Jobs', message: 'Could not apply.' },
    // Empties the field, so that the same message isn't left ready to be sent again.
    next: () => setMessage(''),
  });
  return (
    <AppSurface gap={12}>
      <JobTexts title={title} facts={joinTexts(organization_name, store_name)} />
      {description ? <Text variant="bodyMedium">{description}</Text> : null}
      {salary_text ? <Text variant="bodyMedium">{`Pay: ${salary_text}`}</Text> : null}
      {responsibilities?.length ? (
        <View>
          <Text variant="titleSmall">Responsibilities</Text>
          {responsibilities.map(({ id: responsibilityId, name }) => (
            <Text key={responsibilityId} variant="bodyMedium">{`- ${name}`}</Text>
          ))}
        </View>
      ) : null}
      <DisabledWhileSending isSending={isSending}>
        <TextInput label="Cover message" value={message} onChangeText={setMessage} multiline />
      </DisabledWhileSending>
      <AppButton mode="contained" {...apply}>
        Apply
      </AppButton>
    </AppSurface>
  );
}

/**
 * Either the status "sent" or `is_open` is enough to show the buttons. An offer with neither is
 * only text.
 */
function Offer({ id, job_title, organization_name, status, role_name, salary_text, is_open }: JobOffer) {
  const router = useRouter();
  const { refetchUser } = useLocalAuth();
  // Declining passes no success message and no next step, so the user stays on this page.
  // Accepting passes both.
  const { button } = useHiringButtons();

  // The order matters: the user's record is loaded again only after the answer is saved, or it
  // could still show the state before it. An error from the answer isn't caught here, so it
  // reaches the button, which has the failure text. Declining doesn't reload the record.
  async function respondOffer(answer: 'accept' | 'decline') {
    await hiringApi.answerOffer(id, answer);
    // The user's record decides which page comes next. If it fails to load, the offer is still accepted.
    if (answer === 'accept') await refetchUser().catch(() => undefined);
  }

  return (
    <>
      <JobTexts title={joinTexts(job_title, organization_name)} facts={joinTexts(status, role_name, salary_text)} />
      {status === 'sent' || is_open ? (
        <View style={styles.buttons}>
          <AppButton
            mode="outlined"
            {...button('decline', () => respondOffer('decline'), {
              failed: { title: 'Offer', message: 'Could not decline offer.' },
            })}
          >
            Decline
          </AppButton>
          <AppButton
            mode="contained"
            {...button('accept', () => respondOffer('accept'), {
              done: { title: 'Offer', message: 'Offer accepted. Complete onboarding to become active.' },
              failed: { title: 'Offer', message: 'Could not accept offer.' },
              // Opens the app's index in place of this page, so going back doesn't return to an
              // offer that is already accepted.
              next: () => router.replace(APP_ROUTES.appIndex),
            })}
          >
            Accept
          </AppButton>
        </View>
      ) : null}
    </>
  );
}
