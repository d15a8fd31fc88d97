import { getStateLabel } from '@/core/tables/nigeria-states';
import type { PostalAddress } from '@/records/person';
import { capitalize } from './text';

const townName = (city: string) => capitalize(city.replace(/[_-]/g, ' '));

/** One part of an address in words. The path names it: "address.state". */
export function formatAddressPart(value: unknown, path: string): string {
  const text = String(value ?? '');
  if (path.endsWith('.state')) return getStateLabel(text) || text;
  return path.endsWith('.city') ? townName(text) : text;
}

export function formatAddress(address?: string | PostalAddress | null): string {
  if (typeof address === 'string') return address;
  if (!address?.city) return 'NA';
  const state = getStateLabel(address.state);
  const pieces = [address.street?.trim(), townName(address.city), state && `${state} state`];
  return pieces.filter(Boolean).join(', ');
}
