import type { Feature } from '../core/feature';

export const suppliers: Feature = {
  collections: {
    supplierProfiles: 'any',
    relationships: 'any',
    threads: 'any',
    threadMessages: 'any',
    supplierRatings: 'any',
  },
  ids: {
    relationship: { of: 'relationships', organization: ({ buyer, supplier }) => [buyer, supplier] },
    thread: {
      of: 'threads',
      organization: ({ relationship }, data) => {
        const row = data.relationships.get(relationship);
        return row && [row.buyer, row.supplier];
      },
    },
  },
};
