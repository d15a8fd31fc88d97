import { INSIGHT_METRICS } from '@/core/permissions/permission-codes';
import type { PermissionEngine } from '@/core/permissions/permission-engine';
import type { InsightCapability, InsightScope } from '@/records/insights';
import type { AuthUser } from '@/records/user';

/** All but forecasts, for which there is no report yet. */
export const INSIGHT_CAPABILITIES = INSIGHT_METRICS.filter((name): name is InsightCapability => name !== 'forecasts');

/** The user's permission codes for the organization, without those for single stores. */
export function organizationCodes(user: AuthUser | null | undefined): ReadonlySet<string> {
  const lists = [user?.permissions, user?.current_org?.permissions, user?.active_org?.permissions];
  return new Set(lists.flatMap((codes) => codes ?? []));
}

export const holdsCode = (codes: ReadonlySet<string>, code: string) => codes.has(code) || codes.has('*');

type Asker = { user: AuthUser | null | undefined; can: PermissionEngine['can']; storeId: number | null };

/** The figures that the user may see. For all stores each needs a second right, `insights.organization.…`. */
export function grantedCapabilities(scope: InsightScope, { user, can, storeId }: Asker): InsightCapability[] {
  if (scope === 'store') return INSIGHT_CAPABILITIES.filter((name) => can(`view_insights_${name}`, storeId));
  const codes = organizationCodes(user);
  return INSIGHT_CAPABILITIES.filter(
    (name) => holdsCode(codes, `insights.${name}`) && holdsCode(codes, `insights.organization.${name}`),
  );
}
