import { getCityLabel } from '@/core/formats/text';
import { getStateLabel } from '@/core/tables/nigeria-states';
import type { OrganizationBrief } from '@/records/supplier';
import type { Data } from '../core/data';
import type { MemberCall } from '../core/route';
import { type NewsOfBusiness, notifyLeaders } from '../notifications/notify';
import type { RelationshipRow } from './rows';

export function organizationBrief(data: Data, id: number): OrganizationBrief {
  const { name = 'A business that is gone', city = '', state = '' } = data.organizations.get(id) ?? {};
  return { id, name, city: getCityLabel(city), state: getStateLabel(state) };
}

export const connectionOf = (data: Data, buyer: number, supplier: number): RelationshipRow | undefined =>
  data.relationships.where('buyer', buyer).find((row) => row.supplier === supplier);

/** Notifies the leaders of another organization. */
export function notifyPartner(
  call: MemberCall,
  partner: number,
  message: Omit<NewsOfBusiness, 'payload'>,
  route: string,
  params?: Record<string, number>,
): void {
  const organization = call.data.organizations.get(partner);
  if (!organization) return;
  notifyLeaders({ ...call, organization }, { ...message, payload: { route, params } });
}
