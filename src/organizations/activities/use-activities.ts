import { useLocalSearchParams } from 'expo-router';
import { type DateWindow, isWithin } from '@/core/date-window';
import { readTime } from '@/core/formats/calendar-day';
import { routeId } from '@/core/requests/path-segment';
import { useSiteContext } from '@/core/session/site-context';
import type { ActivityEntry } from '@/records/activity';
import { useInfiniteStoreActivities, useStoreSettings } from '@/stores/queries';
import { useInfiniteOrgActivities, useInfiniteUserActivities, useOrganizationSettings } from '../queries';

const PAGE_SIZE = 20;

/** The entries of these days, newest first. Entries without a readable date come before all others. */
export function newestWithin(entries: ActivityEntry[], days: DateWindow): ActivityEntry[] {
  const timeOf = ({ date }: { date?: Date }) => date?.getTime() ?? Number.MAX_VALUE;
  return entries
    .map((entry) => ({ entry, date: readTime(entry.created_at) }))
    .filter(({ date }) => isWithin(date, days))
    .sort((a, b) => timeOf(b) - timeOf(a))
    .map(({ entry }) => entry);
}

/** Loads the history of the store, organization or member in the address, or else of the current store. */
export function useActivities() {
  const { filter, ...params } = useLocalSearchParams();
  const { orgId, storeId: currentStoreId } = useSiteContext();
  const isOfOrganization = filter === 'org';
  const isOfMember = filter === 'user';
  const isOfStore = !isOfOrganization && !isOfMember;
  const storeId = (filter === 'store' && routeId(params.store)) || (currentStoreId ?? 0);

  // Activities are tracked unless the settings say otherwise.
  const isOrgTracked = useOrganizationSettings(orgId).data?.track_activities ?? true;
  const isStoreTracked = useStoreSettings(storeId, isOfStore).data?.track_all_activities ?? true;
  const isTracked = isOrgTracked && (isStoreTracked || !isOfStore);

  const enabledIf = (isNeeded: boolean) => ({ enabled: isNeeded && isTracked });
  const organization = useInfiniteOrgActivities(routeId(params.org) || orgId, PAGE_SIZE, enabledIf(isOfOrganization));
  const member = useInfiniteUserActivities(orgId, routeId(params.user), PAGE_SIZE, enabledIf(isOfMember));
  const store = useInfiniteStoreActivities(storeId, PAGE_SIZE, enabledIf(isOfStore));

  if (isOfOrganization) return { title: 'Organization activity', list: organization, isTracked };
  if (isOfMember) return { title: 'Member activity', list: member, isTracked };
  return { title: filter === 'store' ? 'Store activity' : 'Activity history', list: store, isTracked };
}
