import { useState } from 'react';
import { Alert } from 'react-native';
import { Text } from 'react-native-paper';
import { goTo } from '@/core/routes/go-to';
import { leavePage } from '@/core/routes/leave-page';
import { employeeRoutes } from '@/core/routes/workspace-routes';
import { useLocalAuth } from '@/core/session/auth-context';
import { AppButton } from '@/design/buttons/button';
import { DisabledWhileSending } from '@/design/buttons/input-enabled';
import { AppSurface } from '@/design/cards/surface';
import { AppScrollScreen } from '@/design/page/screen';
import { StateView } from '@/design/states/state-view';
import { TextInput } from '@/forms/text-input';
import { Page, pullToRefresh, refreshOf } from '@/pages/page';
import type { OrganizationDiscovery } from '@/records/hiring';
import { hiringApi } from './api';
import { ViewJob } from './employee-jobs-screen';
import { HiringList, JobTexts, joinTexts } from './hiring-list';
import { useHiringButtons, useJoinRequests } from './queries';

/** Finds an organization by its invitation code, and asks to join it. */
export function JoinByCodeScreen() {
  const requests = useJoinRequests();
  const [code, setCode] = useState('');
  const [found, setFound] = useState<OrganizationDiscovery>();
  const { button, isSending } = useHiringButtons();
  const refresh = refreshOf([requests]);

  async function handleDiscover() {
    setFound(undefined);
    setFound(await hiringApi.discover(code.trim()));
  }
  const search = button('search', handleDiscover, {
    failed: { title: 'Join', message: 'No organization found for this code.' },
  });

  return (
    <Page title="Join organization" refresh={refresh} isSending={isSending}>
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        <AppSurface gap={12}>
          <Text variant="titleMedium">Enter invitation code</Text>
          <TextInput
            label="Code"
            placeholder="e.g. ABCMARKET"
            autoCapitalize="characters"
            value={code}
            onChangeText={setCode}
          />
          <AppButton
            mode="contained"
            {...search}
            onPress={() => (code.trim() ? search.onPress() : Alert.alert('Join', 'Enter an invitation code.'))}
          >
            Search
          </AppButton>
        </AppSurface>
        {found?.organization ? <Found key={found.code} {...found} /> : null}
        <HiringList
          title="My join requests"
          list={requests}
          empty={{
            title: 'No join requests yet',
            description: 'Requests you submit will appear here.',
            icon: 'account-plus-outline',
          }}
          row={({ id, organization_name, status }) => (
            <>
              <JobTexts title={organization_name || 'Organization'} facts={status} />
              {status === 'pending' ? (
                <AppButton
                  {...button(`withdraw-${id}`, () => hiringApi.withdraw(id), {
                    failed: { title: 'Join', message: 'Could not withdraw request.' },
                  })}
                >
                  Withdraw
                </AppButton>
              ) : null}
            </>
          )}
        />
        <AppButton onPress={() => leavePage()}>Back</AppButton>
      </AppScrollScreen>
    </Page>
  );
}

function Found({ code, action, organization, open_jobs, can_request_membership }: OrganizationDiscovery) {
  const { id, name, description, city, state, country } = organization;
  const place = [city, state, country].filter(Boolean).join(', ');
  return (
    <AppSurface gap={12}>
      <Text variant="titleMedium">{name}</Text>
      {description ? <Text variant="bodyMedium">{description}</Text> : null}
      {place ? <Text variant="bodyMedium">{place}</Text> : null}
      {action === 'vacancies' ? (
        <>
          {open_jobs.map((job) => (
            <AppSurface key={job.id} gap={8}>
              <JobTexts title={job.title} facts={joinTexts(job.store_name || 'Any store', job.salary_text)} />
              <ViewJob jobId={job.id} mode="tonal" />
            </AppSurface>
          ))}
          {open_jobs.length ? null : (
            <StateView
              compact
              tone="neutral"
              title="No active vacancies"
              description="This organization is not currently hiring."
              icon="briefcase-off-outline"
            />
          )}
          <AppButton onPress={() => goTo(employeeRoutes.jobs({ orgId: id }))}>Browse all open jobs</AppButton>
        </>
      ) : can_request_membership ? (
        <MembershipRequest code={code} />
      ) : (
        <Text variant="bodyMedium">This organization is not currently accepting membership requests.</Text>
      )}
    </AppSurface>
  );
}

function MembershipRequest({ code }: { code: string }) {
  const { refetchUser } = useLocalAuth();
  const [message, setMessage] = useState('');
  const { button, isSending } = useHiringButtons();
  const handleRequest = button('request', () => hiringApi.requestMembership(code, message.trim()), {
    done: { title: 'Join', message: 'Membership request submitted. Wait for approval.' },
    failed: { title: 'Join', message: 'Could not submit join request.' },
    next: () => {
      setMessage('');
      void refetchUser().catch(() => undefined);
    },
  });
  return (
    <>
      <DisabledWhileSending isSending={isSending}>
        <TextInput label="Message (optional)" value={message} onChangeText={setMessage} multiline />
      </DisabledWhileSending>
      <AppButton mode="contained" {...handleRequest}>
        Request membership
      </AppButton>
    </>
  );
}
