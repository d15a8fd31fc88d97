import { useRouter } from 'expo-router';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { useWhyNoData } from '@/core/why-no-data';
import { EmptyState, SurfaceCard } from '@/design/area-kit';
import { SectionTitle } from '@/design/page-header';
import { useTheme } from '@/design/theme/use-theme';
import type { SupplierRelationship } from '@/records/supplier';
import type { useRelationships } from '../queries';
import { goSupplierPublic, locationText, StatusChip } from '../supplier-kit';

type Connections = { connections: ReturnType<typeof useRelationships> };

/** Whom the organization buys from, or has asked to. */
export function MySuppliers({ connections }: Connections) {
  const router = useRouter();
  const find = () => router.navigate(routeHref(APP_ROUTES.orgManagerSupplierSearch));
  const isConnected = connections.data?.some(({ status }) => status === 'accepted');
  return (
    <View style={styles.column}>
      <SectionTitle title="My suppliers" onViewAll={isConnected ? find : undefined} />
      <Suppliers connections={connections} onFind={find} />
    </View>
  );
}

function Suppliers({ connections, onFind }: Connections & { onFind: () => void }) {
  const why = useWhyNoData(connections);
  const { data, refetch } = connections;
  const withStatus = (wanted: string) => data?.filter(({ status }) => status === wanted) ?? [];
  const shown = [...withStatus('pending'), ...withStatus('accepted')];
  if (shown.length) return shown.map((connection) => <SupplierCard key={connection.id} {...connection} />);
  if (data || why === 'missing') {
    const message = 'No supplier connections yet. Search the network to get started.';
    return <EmptyState message={message} actionLabel="Find suppliers" onAction={onFind} />;
  }
  if (why === 'loading') return <ActivityIndicator accessibilityLabel="Loading" />;
  const message = 'Your suppliers could not be loaded.';
  return <EmptyState message={message} actionLabel="Try again" onAction={() => void refetch()} />;
}

function SupplierCard({ status, related_organization: { id, name, city, state } }: SupplierRelationship) {
  const { colors } = useTheme();
  return (
    <SurfaceCard onPress={() => goSupplierPublic(id)}>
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
  column: { gap: 12 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1 },
});
