import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { SurfaceCard } from '@/design/area-kit';
import { useTheme } from '@/design/theme/use-theme';
import type { OrganizationBrief, RelationshipStatus } from '@/records/supplier';
import { locationText, StatusChip } from './supplier-kit';

type PartnerCardProps = OrganizationBrief & { status: RelationshipStatus; onPress?: () => void };

/** An organization to buy from or to sell to, and how far the connection has come. */
export function PartnerCard({ name, city, state, status, onPress }: PartnerCardProps) {
  const { colors } = useTheme();
  return (
    <SurfaceCard onPress={onPress}>
      <View style={styles.heading}>
        <Text variant="titleSmall" style={styles.name}>
          {name}
        </Text>
        <StatusChip status={status} />
      </View>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {locationText(city, state)}
      </Text>
    </SurfaceCard>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1 },
});
