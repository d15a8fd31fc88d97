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

/** The banks that the payment provider pays to. */
export const banks: PaymentBank[] = names.map(([code, name], index) => ({
  id: index + 1,
  name,
  code,
  country: 'Nigeria',
  currency: 'NGN',
}));

/** The holder's name: always the user's own. Numbers that end in "000" do not exist. */
export const holderOf = ({ first_name, last_name }: UserRow, number: string): string | undefined =>
  number.endsWith('000') ? undefined : `${last_name} ${first_name}`.trim().toUpperCase();

/** Numbers that end in "999" exist, but cannot be verified for payouts. */
export const isPaidTo = (number: string) => !number.endsWith('999');
