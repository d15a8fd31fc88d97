import { INSIGHT_METRICS } from '@/core/permissions/permission-codes';
import type { PermissionEngine } from '@/core/permissions/permission-engine';
import type { InsightCapability, InsightScope } from '@/records/insights';
import type { AuthUser } from '@/records/user';

/** There are no figures for forecasts yet. */
export const INSIGHT_CAPABILITIES = INSIGHT_METRICS.filter((name): name is InsightCapability => name !== 'forecasts');

/** The codes that the user holds in the business as a whole, whatever they may do in a store. */
export function organizationCodes(user: AuthUser | null | undefined): ReadonlySet<string> {
  const lists = [user?.permissions, user?.current_org?.permissions, user?.active_org?.permissions];
  return new Set(lists.flatMap((codes) => codes ?? []));
}

export const holdsCode = (codes: ReadonlySet<string>, code: string) => codes.has(code) || codes.has('*');

type Asker = { user: AuthUser | null | undefined; can: PermissionEngine['can']; storeId: number | null };

/** Which figures the user may see there. Those of all stores need a right of their own beside that for the figure. */
export function grantedCapabilities(scope: InsightScope, { user, can, storeId }: Asker): InsightCapability[] {
  if (scope === 'store') return INSIGHT_CAPABILITIES.filter((name) => can(`view_insights_${name}`, storeId));
  const codes = organizationCodes(user);
  return INSIGHT_CAPABILITIES.filter(
    (name) => holdsCode(codes, `insights.${name}`) && holdsCode(codes, `insights.organization.${name}`),
  );
}
