import { type ReactNode, useState } from 'react';
import { Alert, View } from 'react-native';
import { Text } from 'react-native-paper';
import { useSiteContext } from '@/core/session/site-context';
import { AppButton } from '@/design/buttons/button';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { AppSurface } from '@/design/cards/surface';
import { InsteadOfData } from '@/pages/instead-of-data';
import { ListPage } from '@/pages/list-page';
import type { JobApplication, JobPosting } from '@/records/hiring';
import { hiringApi } from './api';
import { Candidate } from './candidate';
import { JobTexts, styles } from './hiring-list';
import { JobForm } from './job-form';
import { useHiringButtons, useJobApplications, useJobs } from './queries';

/** The jobs of an organization. Each can show its applications. */
export function OrganizationJobsPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const jobs = useJobs(orgId);
  const [openId, setOpenId] = useState(0);
  const applications = useJobApplications(orgId, openId);
  return (
    <ListPage
      title="Job postings"
      header={{ hideCart: true }}
      list={jobs}
      also={openId ? [applications] : []}
      intro={<JobForm />}
      empty={{ title: 'No job postings yet.' }}
      row={(job) => (
        <Job key={job.id} job={job} orgId={orgId} openApplications={() => setOpenId(job.id)}>
          {job.id === openId ? <Applications orgId={orgId} applications={applications} /> : null}
        </Job>
      )}
    />
  );
}

type JobProps = { job: JobPosting; orgId: number; openApplications: () => void; children: ReactNode };

function Job({ job, orgId, openApplications, children }: JobProps) {
  const { id, title, status, role_name, store_name, description } = job;
  const { button } = useHiringButtons();
  const publish = button('publish', () => hiringApi.publish(orgId, id), {
    failed: { title: 'Jobs', message: 'Could not publish.' },
  });
  return (
    <AppSurface gap={12}>
      <JobTexts title={title} facts={[status, role_name, store_name].filter(Boolean).join(' · ')} />
      {description ? <Text variant="bodyMedium">{description}</Text> : null}
      <View style={styles.buttons}>
        {status === 'draft' ? (
          <AppButton mode="contained" {...publish}>
            Publish
          </AppButton>
        ) : null}
        <AppButton mode="outlined" onPress={openApplications}>
          Applications
        </AppButton>
      </View>
      {children}
    </AppSurface>
  );
}

type ApplicationsProps = { orgId: number; applications: ReturnType<typeof useJobApplications> };

function Applications({ orgId, applications }: ApplicationsProps) {
  const { button, isSending } = useHiringButtons();
  if (!applications.data) return <InsteadOfData query={applications} />;
  if (!applications.data.length) return <Text variant="bodyMedium">No applications yet.</Text>;

  const decisionButtons = ({ id, status }: JobApplication, storeId: number | null) => {
    const failed = (message: string) => ({ failed: { title: 'Jobs', message } });
    const offer = button(`offer-${id}`, () => hiringApi.sendOffer(orgId, id, storeId ?? 0), {
      done: { title: 'Offer sent', message: 'Applicant can accept the offer.' },
      ...failed('Could not offer.'),
    });
    const askForStore = () => Alert.alert('Jobs', 'Select a store before sending an offer.');
    return (
      <>
        {status === 'pending' ? (
          <AppButton
            mode="outlined"
            {...button(`shortlist-${id}`, () => hiringApi.shortlist(orgId, id), failed('Could not shortlist.'))}
          >
            Shortlist
          </AppButton>
        ) : null}
        <AppButton
          mode="outlined"
          {...button(`reject-${id}`, () => hiringApi.rejectApplication(orgId, id), failed('Could not reject.'))}
        >
          Reject
        </AppButton>
        <AppButton mode="contained" {...offer} onPress={storeId ? offer.onPress : askForStore}>
          Send offer
        </AppButton>
      </>
    );
  };

  const rows = applications.data.map((application) => {
    const { id, user_name, user_email, status, cover_message } = application;
    const isOpen = status === 'pending' || status === 'shortlisted';
    return (
      <Candidate
        key={id}
        name={user_name || user_email}
        facts={[[status, cover_message].filter(Boolean).join(' · ')]}
        storeLabel="Offer store"
      >
        {isOpen && ((storeId) => decisionButtons(application, storeId))}
      </Candidate>
    );
  });
  return <DisabledWhileSending isSending={isSending}>{rows}</DisabledWhileSending>;
}
