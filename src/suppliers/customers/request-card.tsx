import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import type { useDecisions } from '@/core/use-decisions';
import { SurfaceCard } from '@/design/area-kit';
import { AppButton, type ButtonMode } from '@/design/button';
import { useTheme } from '@/design/theme/use-theme';
import type { RelationshipAction, SupplierRelationship } from '@/records/supplier';
import { StatusChip } from '../supplier-kit';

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
  const { colors } = useTheme();
  const { isBusy, running, decide } = deciding;
  const { name } = organization;
  return (
    <SurfaceCard>
      <View style={styles.row}>
        <Text variant="titleSmall" style={styles.name}>
          {name}
        </Text>
        <StatusChip status={status} />
      </View>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {message || 'No message included'}
      </Text>
      <View style={styles.row}>
        {ANSWERS.map(({ label, action, mode }) => (
          <AppButton
            key={action}
            mode={mode}
            loading={running === action}
            disabled={isBusy}
            accessibilityLabel={`${label} ${name}`}
            onPress={() => decide(action)}
          >
            {label}
          </AppButton>
        ))}
      </View>
    </SurfaceCard>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1 },
});
