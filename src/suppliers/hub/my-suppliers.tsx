import { StyleSheet, View } from 'react-native';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { EmptyState } from '@/design/states/empty-message';
import { SectionTitle } from '@/design/texts/section-title';
import { InsteadOfPart } from '@/pages/instead-of-data';
import type { RelationshipStatus } from '@/records/supplier';
import { PartnerCard } from '../partner-card';
import type { useRelationships } from '../queries';
import { goSupplierPublic } from '../supplier-kit';

/** The organization's connections to suppliers: first the pending ones, then the accepted ones. */
export function MySuppliers({ connections }: { connections: ReturnType<typeof useRelationships> }) {
  const findSuppliers = () => goTo(routeHref(APP_ROUTES.orgManagerSupplierSearch));
  const { data } = connections;
  const withStatus = (wanted: RelationshipStatus) => data?.filter(({ status }) => status === wanted) ?? [];
  const accepted = withStatus('accepted');
  const shown = [...withStatus('pending'), ...accepted];
  return (
    <View style={styles.column}>
      <SectionTitle title="My suppliers" onViewAll={accepted.length ? findSuppliers : undefined} />
      {data ? null : <InsteadOfPart query={connections} failed="Your suppliers could not be loaded." />}
      {data && !shown.length ? (
        <EmptyState
          message="No supplier connections yet. Search the network to get started."
          actionLabel="Find suppliers"
          onAction={findSuppliers}
        />
      ) : null}
      {shown.map(({ id, status, related_organization: supplier }) => (
        <PartnerCard key={id} partner={supplier} status={status} onPress={() => goSupplierPublic(supplier.id)} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: 12 } });
