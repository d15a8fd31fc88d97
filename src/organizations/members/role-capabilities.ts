/** What the built-in roles allow by default. Changes that an organization has made to them are not shown. */
export const roleCapabilities: Partial<Record<string, string[]>> = {
  employee: [
    'Can access assigned stores',
    'Can make sales',
    'Can view sales history',
    'Can process returns when the store accepts them',
    'Can generate receipts when enabled',
  ],
  admin: [
    'Can access and manage assigned stores',
    'Can create and manage products',
    'Can manage sales and sales history',
    'Can approve returns',
    'Can manage inventory',
    'Can invite store employees',
    'Can view organization stats',
  ],
  partner: [
    'Can create and manage stores',
    'Can manage organization',
    'Can manage organization members',
    'Can manage roles and permissions',
  ],
  owner: ['Full access to all features and settings'],
};
