import type { PaymentBank } from '@/records/wallet';
import type { UserRow } from '../users/rows';

const names: [code: string, name: string][] = [
  ['044', 'Access Bank'],
  ['011', 'First Bank of Nigeria'],
  ['058', 'Guaranty Trust Bank'],
  ['50211', 'Kuda Bank'],
  ['076', 'Polaris Bank'],
  ['033', 'United Bank For Africa'],
  ['057', 'Zenith Bank'],
];

/** Those that the payment provider pays to. */
export const banks: PaymentBank[] = names.map(([code, name], index) => ({
  id: index + 1,
  name,
  code,
  country: 'Nigeria',
  currency: 'NGN',
}));

/**
 * Whose account it is, as the payment provider says: everybody has the accounts that they name, but for those that end
 * in "000", which nobody has.
 */
export const holderOf = ({ first_name, last_name }: UserRow, number: string): string | undefined =>
  number.endsWith('000') ? undefined : `${last_name} ${first_name}`.trim().toUpperCase();

/** The provider knows an account that ends in "999", and doesn't pay to it. */
export const isPaidTo = (number: string) => !number.endsWith('999');
