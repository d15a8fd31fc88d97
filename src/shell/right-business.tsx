import { useGlobalSearchParams, useSegments } from 'expo-router';
import { type ReactNode, useEffect, useEffectEvent, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { confirm } from '@/core/alerts/confirm';
import { reportFailure } from '@/core/alerts/report-failure';
import { routeId } from '@/core/requests/path-segment';
import { setRequestOrganization } from '@/core/requests/session';
import { APP_ROUTES } from '@/core/routes/app-routes';
import { leavePage } from '@/core/routes/leave-page';
import { useLocalAuth } from '@/core/session/auth-context';
import { useOrgSwitch } from '@/core/session/user-queries';
import { useOrganizations } from '@/organizations/queries';
import type { Organization } from '@/records/organization';
import { useCheckedChange } from '@/settings/use-checked-change';

/**
 * A notification, a link or a scanned receipt may lead into another business of the user. Within this one the page would
 * show its money in the wrong currency, so it stays out of sight until they have switched.
 */
export function RightBusiness({ children }: { children: ReactNode }) {
  const { user } = useLocalAuth();
  const params = useGlobalSearchParams();
  // A tab shows the store where the user works, whatever it was once opened with.
  const isTab = useSegments().some((segment) => segment === '(tabs)');
  const storeId = isTab ? 0 : routeId(params.storeId);
  const isKnown = !storeId || user?.current_org?.stores?.some(({ id }) => id === storeId);
  const { data, isLoading } = useOrganizations(!isKnown);
  const owner = isKnown ? undefined : data?.find(({ stores }) => stores?.some(({ id }) => id === storeId));
  const hereId = user?.current_org?.id;
  const other = owner && owner.id !== hereId ? owner : undefined;

  const change = useOrgSwitch();
  const checked = useCheckedChange();
  const switchTo = async ({ id }: Organization) => {
    await checked(change.mutateAsync({ org_id: id, store_id: storeId }), ({ current_org }) => current_org?.id === id);
    setRequestOrganization(id);
  };

  // The question outlasts a lock of the app, which shows another page meanwhile.
  const isAsked = useRef(false);
  const offer = useEffectEvent(async (organization: Organization) => {
    if (isAsked.current) return;
    isAsked.current = true;
    const isWanted = await confirm({
      title: 'Switch Organization',
      message: `This belongs to ${organization.name}, another business of yours. Switch there to open it?`,
      confirmLabel: 'Switch',
    });
    isAsked.current = false;
    if (!isWanted) return leavePage(APP_ROUTES.workspaceHome);
    await switchTo(organization).catch((error) => {
      reportFailure(error, 'Unable to switch organization.', 'Organization switch failed');
      leavePage(APP_ROUTES.workspaceHome);
    });
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another page is another question
  useEffect(() => {
    if (other) void offer(other);
  }, [other?.id, storeId]);

  const isHidden = other !== undefined || (!isKnown && isLoading);
  return <View style={[styles.fill, isHidden && styles.hidden]}>{children}</View>;
}

const styles = StyleSheet.create({ fill: { flex: 1 }, hidden: { display: 'none' } });
