import { Text } from 'react-native-paper';
import { usePermissions } from '@/core/permissions/use-permissions';
import { useSiteContext } from '@/core/session/site-context';
import { AppSurface } from '@/design/cards/surface';
import { AppScrollScreen } from '@/design/page/screen';
import { EmptyState } from '@/design/states/empty-message';
import { SectionTitle } from '@/design/texts/section-title';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { Page, pullToRefresh, refreshOf } from '@/pages/page';
import { useAIMemoryFacts, useAISummaries } from '../queries';
import { Facts } from './facts';
import { NewFact } from './new-fact';

/** Facts about the business that the assistant uses, and its weekly summaries. */
export function AIMemoryPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const { can } = usePermissions();
  const isAllowed = can('use_ai_chat');
  const mayTeach = can('manage_ai_memory');
  const facts = useAIMemoryFacts(orgId, isAllowed);
  const summaries = useAISummaries(orgId, isAllowed);
  const refresh = refreshOf([facts, summaries]);
  return (
    <Page
      title="AI Memory"
      header={{ hideCart: true }}
      refresh={refresh}
      blocked={!isAllowed && 'You do not have permission to view AI memory.'}
    >
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        <SectionTitle title="Preferences" subtitle="Teach the assistant how you like to run the business." />
        {mayTeach ? <NewFact orgId={orgId} /> : null}
        {facts.data ? (
          <Facts orgId={orgId} facts={facts.data} mayTeach={mayTeach} />
        ) : (
          <InsteadOfPart query={facts} failed="The preferences could not be loaded." />
        )}
        <SectionTitle title="Weekly summaries" subtitle="Stored business memory used to ground future answers." />
        {summaries.data ? null : <InsteadOfPart query={summaries} failed="The summaries could not be loaded." />}
        {summaries.data?.length === 0 ? (
          <EmptyState message="No summaries yet. Weekly jobs will fill this in." />
        ) : null}
        {summaries.data?.map(({ id, kind, period_start, period_end, content }) => (
          <AppSurface key={id} gap={8}>
            <Text variant="titleSmall">{`${kind} · ${period_start} → ${period_end}`}</Text>
            <Text variant="bodyMedium">{content}</Text>
          </AppSurface>
        ))}
      </AppScrollScreen>
    </Page>
  );
}
