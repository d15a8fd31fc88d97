import { StyleSheet, View } from 'react-native';
import type { useDecisions } from '@/core/use-decisions';
import { AppButton, type ButtonMode } from '@/design/button';
import type { RelationshipAction, SupplierRelationship } from '@/records/supplier';
import { PartnerCard } from '../partner-card';

const ANSWERS: { label: string; action: RelationshipAction; mode?: ButtonMode }[] = [
  { label: 'Accept', action: 'accept', mode: 'contained' },
  { label: 'Decline', action: 'decline' },
  { label: 'Block', action: 'block' },
];

interface RequestCardProps {
  request: SupplierRelationship;
  deciding: ReturnType<ReturnType<typeof useDecisions<SupplierRelationship, RelationshipAction>>>;
}

/** Somebody who would like to buy here. */
export function RequestCard({ request: { status, message, organization }, deciding }: RequestCardProps) {
  const { isBusy, running, decide } = deciding;
  return (
    <PartnerCard partner={organization} status={status} note={message || 'No message included'}>
      <View style={styles.buttons}>
        {ANSWERS.map(({ label, action, mode }) => (
          <AppButton
            key={action}
            mode={mode}
            loading={running === action}
            disabled={isBusy}
            accessibilityLabel={`${label} ${organization.name}`}
            onPress={() => decide(action)}
          >
            {label}
          </AppButton>
        ))}
      </View>
    </PartnerCard>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
