/*
 * Joins street, town and state into one line and leaves out the missing pieces; a text passes
 * through unchanged, and an address without a city reads "NA".
 */
import { getStateLabel } from '@/core/tables/nigeria-states';
import type { PostalAddress } from '@/records/person';
import { capitalize } from './text';

const townName = (city: string) => capitalize(city.replace(/[_-]/g, ' '));

export function formatAddress(address?: string | PostalAddress | null): string {
  if (typeof address === 'string') return address;
  if (!address?.city) return 'NA';
  const state = getStateLabel(address.state);
  const pieces = [address.street?.trim(), townName(address.city), state && `${state} state`];
  return pieces.filter(Boolean).join(', ');
}
