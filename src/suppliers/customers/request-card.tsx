import type { useDecisions } from '@/core/use-decisions';
import { AppButton } from '@/design/button';
import { DecisionButtons } from '@/design/decision-buttons';
import type { RelationshipAction, SupplierRelationship } from '@/records/supplier';
import { PartnerCard } from '../partner-card';

interface RequestCardProps {
  request: SupplierRelationship;
  deciding: ReturnType<ReturnType<typeof useDecisions<SupplierRelationship, RelationshipAction>>>;
}

/** A connection request, with the buttons that answer it. */
export function RequestCard({ request: { status, message, organization }, deciding }: RequestCardProps) {
  const { isBusy, running, decide } = deciding;
  return (
    <PartnerCard partner={organization} status={status} note={message || 'No message included'}>
      <DecisionButtons choices={['accept', 'decline']} about={organization.name} {...deciding}>
        <AppButton
          loading={running === 'block'}
          disabled={isBusy}
          accessibilityLabel={`Block ${organization.name}`}
          onPress={() => decide('block')}
        >
          Block
        </AppButton>
      </DecisionButtons>
    </PartnerCard>
  );
}
