import { useLocalSearchParams } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { Text } from 'react-native-paper';
import { capitalizeStr } from '@/core/formats/text';
import { usePermissions } from '@/core/permissions/use-permissions';
import { routeId } from '@/core/requests/path-segment';
import { APP_ROUTES, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useSiteContext } from '@/core/session/site-context';
import { AppButton } from '@/design/buttons/button';
import { SurfaceCard } from '@/design/cards/surface-card';
import { PageFooter } from '@/design/page/page-footer';
import { Chip } from '@/design/texts/chip';
import { SectionTitle } from '@/design/texts/section-title';
import { DataPage } from '@/pages/data-page';
import type { PublicSupplierProfile } from '@/records/supplier';
import { useSupplierPublic } from '../queries';
import { VerifiedChip } from '../supplier-kit';
import { ConnectionRequest } from './connection-request';

/** A supplier's public page, which leads to a connection and to its catalog. */
export function SupplierPublicPage() {
  const supplierOrgId = routeId(useLocalSearchParams().orgId);
  const orgId = useSiteContext().orgId ?? 0;
  const supplier = useSupplierPublic(supplierOrgId);
  const mayConnect = usePermissions().can('connect_supplier') && supplierOrgId !== orgId;
  return (
    <DataPage
      title="Supplier"
      header={{ hideCart: true }}
      query={supplier}
      missing="Supplier not found or not visible."
      footer={
        <PageFooter>
          {mayConnect ? <ConnectionRequest orgId={orgId} supplierOrgId={supplierOrgId} /> : null}
          <AppButton
            size="lg"
            mode="outlined"
            onPress={() => goTo(routeHref(APP_ROUTES.orgManagerSupplierCatalogBrowse, { supplierOrgId }))}
          >
            Browse catalog
          </AppButton>
        </PageFooter>
      }
    >
      {(profile) => (
        <>
          <Identity {...profile} />
          <Terms {...profile} />
        </>
      )}
    </DataPage>
  );
}

function Identity(profile: PublicSupplierProfile) {
  const { organization_name, average_rating, rating_count, verification_status, about, business_types } = profile;
  const rating = `★ ${Number(average_rating ?? 0).toFixed(1)}`;
  return (
    <SurfaceCard>
      <Text variant="headlineSmall">{organization_name}</Text>
      <View style={styles.row}>
        <Text variant="bodyMedium">{rating_count ? `${rating} (${rating_count})` : rating}</Text>
        <VerifiedChip status={verification_status} />
      </View>
      <Text variant="bodyMedium">{about || 'No description yet.'}</Text>
      <View style={styles.row}>
        {business_types?.map((type) => (
          <Chip key={type}>{capitalizeStr(type)}</Chip>
        ))}
      </View>
    </SurfaceCard>
  );
}

function Terms({ minimum_order, payment_terms, lead_time_days, delivery_regions }: PublicSupplierProfile) {
  return (
    <SurfaceCard>
      <SectionTitle title="Terms" />
      <Text variant="bodyMedium">{`Min order: ${minimum_order || '—'}`}</Text>
      <Text variant="bodyMedium">{`Payment: ${payment_terms || '—'}`}</Text>
      <Text variant="bodyMedium">{`Lead time: ${lead_time_days == null ? '—' : `${lead_time_days} days`}`}</Text>
      {delivery_regions?.length ? <Text variant="bodyMedium">{`Regions: ${delivery_regions.join(', ')}`}</Text> : null}
    </SurfaceCard>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
});
