import { numberOption } from './run';

const ACCOUNTS: Record<string, string> = {
  owner: 'owns Acme Stores',
  partner: 'leads it with the owner',
  copartner: 'does so, too',
  manager: 'manages its stores',
  cashier: 'sells in one store',
  suspended: 'may not work there at the moment',
  supplier: 'owns Balogun Wholesale, where Acme Stores buys',
  newcomer: 'has no organization yet',
  invited: 'has an open invitation',
  affiliate: 'refers others',
};

/** How much the demo business holds, where that is named. */
export const demoSize = () => ({
  variants: numberOption('--variants'),
  sales: numberOption('--sales'),
  suppliers: numberOption('--suppliers'),
});

export function describeDemo(): string {
  const lines = Object.entries(ACCOUNTS).map(([name, what]) => `  ${`${name}@acme.example`.padEnd(24)} ${what}`);
  return ['Sign in with the password Demo-Pass-1 as', ...lines].join('\n');
}
