import { APP_ROUTES, type AppPage, type RouteParams, routeHref } from '@/core/routes/app-routes';
import { goTo } from '@/core/routes/go-to';
import { MetricGrid } from '@/design/cards/metric-grid';
import { SurfaceCard } from '@/design/cards/surface-card';
import { SectionTitle } from '@/design/texts/section-title';
import { InsteadOfPart } from '@/pages/instead-of-data';
import type { useSupplierAnalytics } from '../queries';

/** The figures of the organization as a supplier. Each one opens its list. */
export function Snapshot({ analytics }: { analytics: ReturnType<typeof useSupplierAnalytics> }) {
  const { data } = analytics;
  const figure = (label: string, count: number | null | undefined, page: AppPage, params?: RouteParams) => ({
    label,
    value: data && (count ?? 0),
    onPress: () => goTo(routeHref(page, params)),
  });
  return (
    <SurfaceCard>
      <SectionTitle title="Snapshot" />
      <MetricGrid
        inPairs
        metrics={[
          figure('Customers', data?.customers, APP_ROUTES.orgManagerSupplierCustomers),
          figure('Pending', data?.pending_requests, APP_ROUTES.orgManagerSupplierCustomers),
          figure('Open POs', data?.open_purchase_orders, APP_ROUTES.orgManagerSupplierOrders, { as: 'supplier' }),
          figure('Catalog', data?.catalog_items, APP_ROUTES.orgManagerSupplierCatalog),
        ]}
      />
      {data ? null : (
        <InsteadOfPart
          query={analytics}
          missing="No supplier activity yet."
          failed="These figures could not be loaded."
        />
      )}
    </SurfaceCard>
  );
}
