const ACCOUNTS: Record<string, string> = {
  owner: 'owns Acme Stores',
  partner: 'leads it with the owner',
  manager: 'manages its stores',
  cashier: 'sells in one store',
  newcomer: 'has no organization yet',
  invited: 'has an open invitation',
  affiliate: 'refers others',
};

export function describeDemo(): string {
  const lines = Object.entries(ACCOUNTS).map(([name, what]) => `  ${`${name}@acme.example`.padEnd(24)} ${what}`);
  return ['Sign in with the password Demo-Pass-1 as', ...lines].join('\n');
}
