import { usePermissions } from '@/core/permissions/use-permissions';
import { APP_ROUTES, type AppPage, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { useSiteContext } from '@/core/session/site-context';
import { useWhyNoData } from '@/core/why-no-data';
import { NavCard } from '@/design/cards/nav-card';
import { SurfaceCard } from '@/design/cards/surface-card';
import { AppScrollScreen } from '@/design/page/screen';
import type { GlyphName } from '@/design/pictures/glyph';
import { InsteadOfPart } from '@/pages/instead-of-data';
import { Page, pullToRefresh, refreshOf } from '@/pages/page';
import type { RelationshipStatus } from '@/records/supplier';
import { useRelationships, useSupplierAnalytics, useSupplierProfile } from '../queries';
import { RelationshipChip } from '../supplier-kit';
import { MySuppliers } from './my-suppliers';
import { Snapshot } from './snapshot';

/** The start page of the supplier area, for buyers and suppliers. */
export function SuppliersHubPage() {
  const orgId = useSiteContext().orgId ?? 0;
  const { can } = usePermissions();
  const profile = useSupplierProfile(orgId);
  const isSupplier = Boolean(profile.data);
  const analytics = useSupplierAnalytics(orgId, isSupplier);
  const connections = useRelationships(orgId, { as: 'suppliers' });
  const refresh = refreshOf(isSupplier ? [profile, analytics, connections] : [profile, connections]);

  return (
    <Page title="Suppliers" header={{ hideCart: true }} refresh={refresh}>
      <AppScrollScreen refreshControl={pullToRefresh(refresh)}>
        {can('view_suppliers') ? (
          <HubCard
            title="Find suppliers"
            description="Search the network and send connection requests"
            icon="magnify"
            page={APP_ROUTES.orgManagerSupplierSearch}
          />
        ) : null}
        {can('manage_supplier') ? <ProfileCard profile={profile} /> : null}
        {isSupplier ? (
          <>
            <HubCard
              title="My customers"
              description="Pending requests and connected retailers"
              icon="account-multiple-outline"
              page={APP_ROUTES.orgManagerSupplierCustomers}
              status={analytics.data?.pending_requests ? 'pending' : undefined}
            />
            <HubCard
              title="Supplier catalog"
              description="Publish wholesale products for connected retailers"
              icon="package-variant"
              page={APP_ROUTES.orgManagerSupplierCatalog}
            />
            <Snapshot analytics={analytics} />
          </>
        ) : null}
        <HubCard
          title="Purchase orders"
          description="Create, approve, ship, and receive orders"
          icon="clipboard-list-outline"
          page={APP_ROUTES.orgManagerSupplierOrders}
        />
        <HubCard
          title="Messages"
          description="Chat with connected suppliers and customers"
          icon="message-text-outline"
          page={APP_ROUTES.orgManagerSupplierMessages}
        />
        <MySuppliers connections={connections} />
      </AppScrollScreen>
    </Page>
  );
}

type HubCardProps = { title: string; description: string; icon: GlyphName; page: AppPage; status?: RelationshipStatus };

function HubCard({ page, status, ...card }: HubCardProps) {
  return (
    <NavCard
      {...card}
      trailing={status && <RelationshipChip status={status} />}
      onPress={() => goTo(routeHref(page))}
    />
  );
}

/** After a failed load, nobody knows whether the organization is a supplier: it is not asked to become one. */
function ProfileCard({ profile }: { profile: ReturnType<typeof useSupplierProfile> }) {
  const why = useWhyNoData(profile);
  if (profile.data) {
    return (
      <HubCard
        title="Supplier profile"
        description="Visibility, terms, and verification"
        icon="storefront-outline"
        page={APP_ROUTES.orgManagerSupplierProfile}
      />
    );
  }
  if (profile.data === undefined && why !== 'loading') {
    return (
      <SurfaceCard>
        <InsteadOfPart query={profile} failed="Your supplier profile could not be loaded." />
      </SurfaceCard>
    );
  }
  // Also shown while the profile loads, since most organizations have none.
  return (
    <HubCard
      title="Become a supplier"
      description="Publish your organization for retailers to find"
      icon="storefront-plus-outline"
      page={APP_ROUTES.orgManagerSupplierProfile}
    />
  );
}
