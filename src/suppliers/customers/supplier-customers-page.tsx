import { useSiteContext } from '@/core/session/site-context';
import { useDecisions } from '@/core/use-decisions';
import { useWriteReport } from '@/core/use-reported-write';
import { AppButton } from '@/design/buttons/button';
import { DecisionButtons } from '@/design/buttons/decision-buttons';
import { EmptyState } from '@/design/states/empty-message';
import { SectionTitle } from '@/design/texts/section-title';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { ListPage } from '@/pages/list-page';
import type { RelationshipAction, SupplierRelationship } from '@/records/supplier';
import { PartnerCard } from '../partner-card';
import { useRelationships, useRespondRelationship } from '../queries';

/** The supplier's customers, and the retailers that ask to become one. */
export function SupplierCustomersPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const requests = useRelationships(orgId, { as: 'customers', status: 'pending' });
  const customers = useRelationships(orgId, { as: 'customers', status: 'accepted' });
  return (
    <ListPage
      title="My customers"
      header={{ hideCart: true }}
      list={customers}
      also={[requests]}
      row={({ status, organization }) => <PartnerCard partner={organization} status={status} />}
      intro={
        <>
          <SectionTitle title="Pending requests" />
          <Requests orgId={orgId} requests={requests} />
          <SectionTitle title="Connected" />
        </>
      }
      empty={{ title: 'No connected retailers yet.', description: '' }}
    />
  );
}

function Requests({ orgId, requests }: { orgId: number; requests: ReturnType<typeof useRelationships> }) {
  const shown = requests.data ?? [];
  const respond = useRespondRelationship(orgId);
  const report = useWriteReport();
  const deciding = useDecisions(shown, ({ id }: SupplierRelationship, action: RelationshipAction) =>
    report(() => respond.mutateAsync({ relationshipId: id, action }), {
      failed: { title: 'Action failed', message: 'Try again.' },
    }),
  );
  if (shown.length) {
    return shown.map((request) => {
      const { id, status, message, organization } = request;
      const answer = deciding(request);
      return (
        <PartnerCard key={id} partner={organization} status={status} note={message || 'No message included'}>
          <DecisionButtons choices={['accept', 'decline']} about={organization.name} {...answer}>
            <AppButton
              loading={answer.running === 'block'}
              disabled={answer.isBusy}
              accessibilityLabel={`Block ${organization.name}`}
              onPress={() => answer.decide('block')}
            >
              Block
            </AppButton>
          </DecisionButtons>
        </PartnerCard>
      );
    });
  }
  if (requests.data) return <EmptyState message="No pending connection requests." />;
  return <InsteadOfPart query={requests} failed="The requests could not be loaded." />;
}
