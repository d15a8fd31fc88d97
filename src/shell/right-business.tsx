import { useQueryClient } from '@tanstack/react-query';
import { router, useGlobalSearchParams, usePathname, useSegments } from 'expo-router';
import { type ReactNode, useEffect, useEffectEvent } from 'react';
import { StyleSheet, View } from 'react-native';
import { queryKeys } from '@/core/cache/query-keys';
import { canAccessStore } from '@/core/permissions/roles';
import { routeId } from '@/core/requests/path-segment';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { leavePage } from '@/core/routes/leave-page';
import { useLocalAuth } from '@/core/session/auth-context';
import { useWriteReport } from '@/core/use-reported-write';
import { useSiteContext } from '@/core/workspace/site-context';
import { useTheme } from '@/design/theme/use-theme';
import { useOrganizations } from '@/organizations/queries';
import { useOrg } from '@/organizations/use-org';
import type { Organization } from '@/records/organization';
import type { AuthUser } from '@/records/user';
import { useCustomerDetail } from '@/sales/customers/queries';
import { useCheckedChange } from '@/settings/use-checked-change';
import { useStore } from '@/stores/use-store';
import { useWorkInStore } from '@/stores/use-work-in-store';

type Business = Pick<Organization, 'id' | 'name' | 'stores'>;

const hasStore = (business: Business | null | undefined, storeId: number) =>
  Boolean(business?.stores?.some(({ id }) => id === storeId));

/** Where the user has to go for a store; nowhere if it is one of their own business in which they don't work. */
function businessToOpen(storeId: number, user: AuthUser | null, all: Organization[] = []): Business | undefined {
  const here = user?.current_org;
  // Their own record is there at once after a switch, the list is not.
  if (hasStore(here, storeId)) return canAccessStore(user, storeId) && here ? here : undefined;
  return all.find((business) => hasStore(business, storeId));
}

/** The store to which the open page belongs, by its address or by the record that it shows. */
function useStoreOfPage() {
  const params = useGlobalSearchParams();
  const segments: string[] = useSegments();
  // Customers are found by their id alone, in every business of the user.
  const customer = useCustomerDetail(routeId(params.customerId), false).data;
  const isStorePage = segments.join('/').endsWith('/manager/store/[id]');
  return {
    storeId: customer?.store ?? routeId(isStorePage ? params.id : params.storeId),
    isTab: segments.includes('(tabs)'),
  };
}

/**
 * A notification, a link or a scanned receipt may lead into another business of the user. Within this one the page would
 * show its money in the wrong currency, so it stays covered until they have switched. A tab shows the store where the
 * user works, so they have to move there.
 */
export function RightBusiness({ children }: { children: ReactNode }) {
  const { user } = useLocalAuth();
  const { colors } = useTheme();
  const pathname = usePathname();
  const currentId = useSiteContext().storeId;
  const { storeId, isTab } = useStoreOfPage();

  const isOpen = !storeId || (isTab ? currentId === storeId : hasStore(user?.current_org, storeId));
  const { data: all, isLoading } = useOrganizations(!isOpen);
  const goal = isOpen ? undefined : businessToOpen(storeId, user, all);

  // A tab keeps its address, and would ask again whenever the user comes back to it from another store.
  const isAnswered = isTab && storeId !== 0 && (isOpen || (!goal && all !== undefined));
  useEffect(() => {
    // Where a link starts the app, the router takes no orders until this page is drawn.
    if (isAnswered) queueMicrotask(forgetStore);
  }, [isAnswered]);

  return (
    <View style={styles.fill}>
      {children}
      {goal || (!isOpen && isLoading) ? (
        <View style={[StyleSheet.absoluteFill, { backgroundColor: colors.background }]}>
          {goal ? <SwitchOffer key={`${pathname} ${storeId}`} business={goal} {...{ storeId, isTab }} /> : null}
        </View>
      ) : null}
    </View>
  );
}

const forgetStore = () => router.setParams({ storeId: undefined });

function SwitchOffer({ business, storeId, isTab }: { business: Business; storeId: number; isTab: boolean }) {
  const { user } = useLocalAuth();
  const { switchOrg } = useOrg();
  const { switchStore } = useStore();
  const cache = useQueryClient();
  const workThere = useWorkInStore(storeId);
  const checked = useCheckedChange();
  const report = useWriteReport();

  const moveToBusiness = () =>
    report(() => checked(switchOrg(business.id), ({ current_org }) => current_org?.id === business.id), {
      ask: {
        title: 'Switch Organization',
        message: `This belongs to ${business.name}, another business of yours. Switch there to open it?`,
        confirmLabel: 'Switch',
      },
      failed: { title: 'Organization switch failed', message: 'Unable to switch organization.' },
    });

  /** Only now is it known whether they work there: the first store of the business may be the only one that isn't theirs. */
  const moveToStore = async () => {
    const member = cache.getQueryData<AuthUser>(queryKeys.auth.index);
    if (!canAccessStore(member, storeId) || member?.current_store?.id === storeId) return;
    await report(() => checked(switchStore(storeId), ({ current_store }) => current_store?.id === storeId), {
      failed: { title: 'Store switch failed', message: 'Unable to switch store.' },
    });
  };

  const offer = useEffectEvent(async () => {
    const isHere = business.id === user?.current_org?.id;
    const hasMoved = await (isHere ? workThere() : moveToBusiness());
    if (hasMoved && !isHere) await moveToStore();
    if (isTab) forgetStore();
    if (!hasMoved) leavePage(APP_ROUTES.workspaceHome);
  });
  useEffect(() => void offer(), []);
  return null;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
