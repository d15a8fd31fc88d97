import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { SurfaceCard } from '@/design/cards/surface-card';
import { useTheme } from '@/design/theme/use-theme';
import type { OrganizationBrief, RelationshipStatus } from '@/records/supplier';
import { locationText, RelationshipChip } from './supplier-kit';

interface PartnerCardProps {
  partner: OrganizationBrief;
  status: RelationshipStatus;
  /** Shown instead of the location. */
  note?: string;
  onPress?: () => void;
  children?: ReactNode;
}

/** A supplier or customer, with the status of the connection. */
export function PartnerCard({ partner, status, note, onPress, children }: PartnerCardProps) {
  const { colors } = useTheme();
  return (
    <SurfaceCard onPress={onPress}>
      <View style={styles.heading}>
        <Text variant="titleSmall" style={styles.name}>
          {partner.name}
        </Text>
        <RelationshipChip status={status} />
      </View>
      <Text variant="bodySmall" style={{ color: colors.onSurfaceVariant }}>
        {note ?? locationText(partner.city, partner.state)}
      </Text>
      {children}
    </SurfaceCard>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1 },
});
