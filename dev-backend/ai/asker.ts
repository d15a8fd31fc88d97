import { INSIGHT_CAPABILITIES } from '@/insights/access';
import type { InsightCapability } from '@/records/insights';
import { grants } from '../core/access';
import { denied, refusal } from '../core/refusal';
import type { MemberCall } from '../core/route';

/** Who asks, about which stores, and which of their figures may be told. */
export interface Asker extends Pick<MemberCall, 'data' | 'now' | 'user' | 'organization' | 'standing'> {
  /** None: all stores. */
  store: number | null;
  stores: number[];
  capabilities: ReadonlySet<InsightCapability>;
}

/** Nobody learns from the assistant what the insights would not show them. */
export function askerOf({ data, now, user, organization, standing }: MemberCall, store: number | null): Asker {
  if (store !== null && !standing.stores.includes(store)) throw denied();
  const maySee = (name: InsightCapability) =>
    grants(standing, 'insights.view') &&
    grants(standing, `insights.${name}`) &&
    (store !== null || grants(standing, `insights.organization.${name}`));
  const capabilities = new Set(INSIGHT_CAPABILITIES.filter(maySee));
  if (!capabilities.size) {
    const place = store === null ? 'the whole business' : 'this store';
    throw refusal(403, `You may see no figures of ${place}, so the assistant can tell you none.`);
  }
  const stores = store === null ? standing.stores : [store];
  return { data, now, user, organization, standing, store, stores, capabilities };
}
