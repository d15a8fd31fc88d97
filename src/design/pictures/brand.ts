/**
 * Brand constants: names, design file references, hex colours and typefaces. `as const` makes each
 * value a readonly literal type, which the compiler enforces, but nothing freezes the object at
 * run time.
 */
export const KELVARO_BRAND = {
  name: 'Kelvaro',
  tagline: 'Organize. Manage. Grow.',
  designFileUrl: 'design-file-url',
  logoMasterNodeId: 'logo-master-node-id',
  colors: {
    blue: '#2563EB',
    deepBlue: '#1D4ED8',
    brightBlue: '#60A5FA',
    blueMist: '#DBEAFE',
    navy: '#0F172A',
    slate: '#475569',
    coolGray: '#94A3B8',
    cloud: '#F1F5F9',
    white: '#FFFFFF',
    ink: '#111827',
  },
  typography: {
    brand: { family: 'Space Grotesk', wordmarkWeight: '700', wordmarkTrackingPercent: -4 },
    support: { family: 'Inter' },
  },
} as const;
