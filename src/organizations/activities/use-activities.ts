import { useLocalSearchParams } from 'expo-router';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/workspace/site-context';
import { useInfiniteStoreActivities, useStoreSettings } from '@/stores/queries';
import { useInfiniteOrgActivities, useInfiniteUserActivities, useOrganizationSettings } from '../queries';

const PAGE_SIZE = 20;

/** The history of the store, organization or member in the address, else of the current store. */
export function useActivities() {
  const { filter, ...params } = useLocalSearchParams();
  const { orgId, storeId: currentStoreId } = useSiteContext();
  const isOfOrganization = filter === 'org';
  const isOfMember = filter === 'user';
  const isOfStore = !isOfOrganization && !isOfMember;
  const storeId = (filter === 'store' && routeId(params.store)) || (currentStoreId ?? 0);

  // Tracking counts as on while the settings load or lack it.
  const ofAll = useOrganizationSettings(orgId).data?.track_activities ?? true;
  const ofStore = useStoreSettings(storeId, isOfStore).data?.track_all_activities ?? true;
  const isTracked = ofAll && (ofStore || !isOfStore);

  const whenAsked = (isAsked: boolean) => ({ enabled: isAsked && isTracked });
  const organization = useInfiniteOrgActivities(routeId(params.org) || orgId, PAGE_SIZE, whenAsked(isOfOrganization));
  const member = useInfiniteUserActivities(orgId, routeId(params.user), PAGE_SIZE, whenAsked(isOfMember));
  const store = useInfiniteStoreActivities(storeId, PAGE_SIZE, whenAsked(isOfStore));

  if (isOfOrganization) return { title: 'Organization activity', list: organization, isTracked };
  if (isOfMember) return { title: 'Member activity', list: member, isTracked };
  return { title: filter === 'store' ? 'Store activity' : 'Activity history', list: store, isTracked };
}
