import { useQuery } from '@tanstack/react-query';
import { useLocalSearchParams } from 'expo-router';
import { api } from '@/core/requests/api';
import { firstParam } from '@/core/requests/path-segment';
import { leavePage } from '@/core/routes/leave-page';
import { ErrorState, StateView } from '@/design/states/state-view';
import { settings } from '@/device/settings';
import { DataPage } from '@/pages/data-page';
import { Page } from '@/pages/page';
import type { PolicyDocument, PolicySlug } from '@/records/policy';
import { PolicyMarkdown } from './policy-markdown';

const POLICY_QUERY_KEY = ['policy'];
const HOUR_MS = 3_600_000;

const policyApi = {
  /** Without session headers if the policies lie on another server. */
  get: (slug: PolicySlug) => api.get<PolicyDocument>(`/${slug}`, { baseUrl: settings.policiesUrl }),
};

/** Also runs while signed out. A copy stays on the device. */
const usePolicyDocument = (slug: PolicySlug) =>
  useQuery({ queryKey: [...POLICY_QUERY_KEY, slug], queryFn: () => policyApi.get(slug), staleTime: HOUR_MS });

const TITLES: Record<PolicySlug, string> = { privacy: 'Privacy Policy', terms: 'Terms of Service' };

const isPolicySlug = (slug: unknown): slug is PolicySlug => slug === 'privacy' || slug === 'terms';

export function PolicyViewerRoute() {
  const slug = firstParam(useLocalSearchParams().slug);
  return isPolicySlug(slug) ? <PolicyPage slug={slug} /> : <NoSuchPolicy />;
}

function PolicyPage({ slug }: { slug: PolicySlug }) {
  const policy = usePolicyDocument(slug);
  const { data, error, refetch } = policy;
  const frame = { title: data?.title || TITLES[slug], header: { hideActions: true } };
  if (error && !data) {
    return (
      <Page {...frame}>
        <ErrorState
          title="Unable to load document"
          description={error.message || 'Something went wrong while loading this policy.'}
          action={{ label: 'Retry', onPress: () => void refetch() }}
        />
      </Page>
    );
  }
  return (
    <DataPage {...frame} query={policy}>
      {({ content }) => <PolicyMarkdown text={content ?? ''} />}
    </DataPage>
  );
}

const NoSuchPolicy = () => (
  <Page title="" header={{ hideActions: true }}>
    <StateView
      icon="file-search-outline"
      tone="neutral"
      title="Policy not found"
      description="The policy you requested is not available."
      action={{ label: 'Go back', onPress: leavePage }}
    />
  </Page>
);
